#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

struct JsonMember;

// A JSON value. Members keep their order, whole numbers are exact up to 64 bits, and null differs from absent.
// Reading never throws: what is absent or of another kind reads as the given default.
//   for (const Json& row : Json::Parse(text)["rows"]) total += row["count"].Int();
class Json {
public:
    enum class Kind : uint8_t { Absent, Null, Bool, Int, UInt, Float, Double, Text, Array, Object };

    Json() = default;  // absent
    Json(std::nullptr_t) : _kind(Kind::Null) {}
    Json(bool value) : _kind(Kind::Bool) { _bool = value; }
    Json(int value) : Json(static_cast<long long>(value)) {}
    Json(unsigned value) : Json(static_cast<long long>(value)) {}
    Json(long value) : Json(static_cast<long long>(value)) {}
    Json(unsigned long value) : Json(static_cast<unsigned long long>(value)) {}
    Json(long long value) : _kind(Kind::Int) { _int = value; }
    Json(unsigned long long value);
    Json(float value) : _kind(Kind::Float) { _double = value; }  // written with up to 7 digits
    Json(double value) : _kind(Kind::Double) { _double = value; }
    Json(const char* text) : Json(std::string(text)) {}
    Json(std::string_view text) : Json(std::string(text)) {}
    Json(std::string text);
    Json(const void*) = delete;
    Json(const Json& other);
    Json(Json&& other) noexcept { Swap(other); }
    Json& operator=(Json other) noexcept { return Swap(other), *this; }
    ~Json() { Clear(); }

    static Json Array(std::initializer_list<Json> items = {});
    static Json Object(std::initializer_list<JsonMember> members = {});

    // A text of nothing but blanks gives an absent value and no error; an invalid one an absent value and the error.
    static Json Parse(std::string_view text, std::string* error = nullptr);
    std::string Write(bool pretty = false) const;

    Kind GetKind() const { return _kind; }
    bool IsAbsent() const { return _kind == Kind::Absent; }
    bool IsNull() const { return _kind == Kind::Null; }
    bool IsNumber() const { return _kind >= Kind::Int && _kind <= Kind::Double; }
    bool IsText() const { return _kind == Kind::Text; }
    bool IsArray() const { return _kind == Kind::Array; }
    bool IsObject() const { return _kind == Kind::Object; }

    // A number that doesn't fit reads as the default; fractions are cut off.
    bool Bool(bool otherwise = false) const { return _kind == Kind::Bool ? _bool : otherwise; }
    int Int(int otherwise = 0) const;
    int64_t Int64(int64_t otherwise = 0) const;
    uint64_t UInt64(uint64_t otherwise = 0) const;
    float Float(float otherwise = 0) const { return static_cast<float>(Double(otherwise)); }
    double Double(double otherwise = 0) const;
    std::string Text(std::string_view otherwise = {}) const;

    // Arrays.
    size_t Size() const;  // of items or members
    bool IsEmpty() const { return Size() == 0; }
    const Json& operator[](int index) const;
    const Json* begin() const;
    const Json* end() const;
    Json& Add(Json value);  // makes an array of an absent value; gives the new item

    // Objects.
    bool Has(std::string_view name) const { return Find(name) != nullptr; }
    const Json& operator[](std::string_view name) const;
    const Json& operator[](const char* name) const { return (*this)[std::string_view(name)]; }
    Json* Find(std::string_view name);
    const Json* Find(std::string_view name) const { return const_cast<Json*>(this)->Find(name); }
    const std::vector<JsonMember>& Members() const;
    Json& Set(std::string_view name, Json value);  // makes an object of an absent value; gives the member's value
    bool Remove(std::string_view name);

    // Numbers are equal by value, objects regardless of the order of their members.
    bool operator==(const Json& other) const;

private:
    friend struct JsonBuilder;

    void Swap(Json& other) noexcept;
    void Clear();

    Kind _kind = Kind::Absent;
    union {
        bool _bool;
        int64_t _int;
        uint64_t _uint = 0;
        double _double;
        std::string* _text;
        std::vector<Json>* _items;
        std::vector<JsonMember>* _members;
    };
};

struct JsonMember {
    std::string Name;
    Json Value;
};

#pragma once

namespace Store {

// The shop's window. OnUIStoreWindowClose tells of its end.
class UIStore {
public:
    static bool IsThere();
    static void Open(bool isContinueCheck = false);
};

}  // namespace Store

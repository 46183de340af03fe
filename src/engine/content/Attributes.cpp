#include "engine/content/Attributes.h"

#include "engine/content/Content.h"
#include "engine/core/Log.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Particles.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Layout.h"

// Words such as "left top" as a place in a rectangle; what isn't named stays in the middle.
static Vec2 ReadPlace(std::string_view value, Vec2 place = {0.5f, 0.5f}) {
    for (auto& word : ReadWords(value)) {
        if (word == "left") place.X = 0;
        if (word == "center") place.X = 0.5f;
        if (word == "right") place.X = 1;
        if (word == "bottom") place.Y = 0;
        if (word == "middle") place.Y = 0.5f;
        if (word == "top") place.Y = 1;
    }
    return place;
}

static bool IsYes(const std::string& value) { return value != "no"; }

static bool Has(const std::vector<std::string>& words, std::string_view word) {
    return std::ranges::find(words, word) != words.end();
}

// Ties a node to a point of its parent, or to all of its width ("wide") or height ("tall").
static void SetAnchors(Node& node, const std::string& value, bool pivotToo) {
    RectLayout layout = node.Layout();
    auto words = ReadWords(value);
    layout.AnchorMin = layout.AnchorMax = ReadPlace(value);
    if (pivotToo) layout.Pivot = layout.AnchorMin;
    if (Has(words, "wide")) layout.AnchorMin.X = 0, layout.AnchorMax.X = 1, layout.SizeDelta.X = 0;
    if (Has(words, "tall")) layout.AnchorMin.Y = 0, layout.AnchorMax.Y = 1, layout.SizeDelta.Y = 0;
    node.SetLayout(layout);
}

// Insets from the parent's edges: one for all, two (across, down), or left, top, right, bottom.
static void Fill(Node& node, const std::string& value) {
    auto inset = ReadNumbers(value, 1);
    if (inset.size() == 1) inset.resize(4, inset[0]);
    if (inset.size() == 2) inset = {inset[0], inset[1], inset[0], inset[1]};
    node.Fill(inset[0], inset[3], inset[2], inset[1]);
}

Label& TextOf(Node& node) {
    if (auto own = node.Get<Label>()) return *own;
    if (auto child = node.Get<Label>("Text")) return *child;
    if (!node.Get<Graphic>()) return node.Add<Label>();
    Node& child = node.AddChild("Text");
    child.Fill();
    Label& label = child.Add<Label>();
    label.TakesHits = false;
    return label;
}

static Graphic& GraphicOf(Node& node) {
    if (auto graphic = node.Get<Graphic>()) return *graphic;
    return node.Add<Image>();
}

static Renderer& RendererOf(Node& node) {
    auto renderer = node.Get<Renderer>();
    return renderer ? *renderer : node.Add<SpriteRenderer>();
}

// An attribute that changes a label's style.
static Template::Attribute Styled(void (*change)(TextStyle&, const std::string&)) {
    return [change](Node& node, const std::string& value) {
        Label& label = TextOf(node);
        TextStyle style = label.Style();
        change(style, value);
        label.SetStyle(style);
    };
}

static RowLayout& MakeRow(Node& node, const std::string& value, bool vertical) {
    RowLayout& row = node.GetOrAdd<RowLayout>();
    float spacing = ReadNumbers(value, 1)[0];
    row.Vertical = vertical;
    row.Spacing = {spacing, spacing};
    row.Alignment = {0.5f, 0.5f};
    return row;
}

static void MakeParticles(Node& node, const std::string& value) {
    Particles& particles = node.GetOrAdd<Particles>();
    for (auto& word : ReadWords(value)) {  // such as "UICommon/sparkle burst=12 life=0.5:1 speed=80:200"
        size_t equals = word.find('=');
        if (equals == word.npos) {
            particles.Picture = Content::Instance().FindSprite(word);
            continue;
        }
        std::string name = word.substr(0, equals), amount = word.substr(equals + 1);
        if (name == "color" || name == "endcolor") {
            (name == "color" ? particles.From : particles.To) = NamedColor(amount);
            continue;
        }
        std::ranges::replace(amount, ':', ' ');
        auto numbers = ReadNumbers(amount, 1);
        Particles::Range range{numbers.front(), numbers.back()};
        if (name == "burst")
            particles.Burst = int(range.From);
        else if (name == "rate")
            particles.PerSecond = range.From;
        else if (name == "length")
            particles.Length = range.From;
        else if (name == "life")
            particles.Life = range;
        else if (name == "speed")
            particles.Speed = range;
        else if (name == "direction")
            particles.Direction = range;
        else if (name == "size")
            particles.Size = range;
        else if (name == "spin")
            particles.Spin = range;
        else if (name == "area")
            particles.Area = {range.From, range.To};
        else if (name == "gravity")
            particles.Gravity = range.From;
        else if (name == "endsize")
            particles.EndSize = range.From;
        else if (name == "stays")
            particles.Stays = range.From != 0;
        else
            Log::Error("particles have no " + name);
    }
}

static void MakeInput(Node& node, const std::string& value) {
    static const std::string kinds[] = {"text", "number", "email", "password", "lines"};
    InputField& field = node.GetOrAdd<InputField>();
    field.Shown = node.Get<Label>("Text");
    field.Placeholder = node.Get<Label>("Placeholder");
    field.MaxLength = 254;  // as long as the address of a mailbox can be
    for (int kind = 0; kind < 5; ++kind) {
        if (kinds[kind] == value) field.Takes = InputField::Kind(kind);
    }
}

// scroll="vertical": the content is the child "Viewport/Content", "Content" or the first one; a child "Scrollbar" goes
// along.
static void MakeScroll(Node& node, const std::string& value) {
    ScrollRect& scroll = node.GetOrAdd<ScrollRect>();
    auto words = ReadWords(value);
    scroll.Horizontal = Has(words, "horizontal");
    scroll.Vertical = Has(words, "vertical");
    scroll.Moves = Has(words, "clamped") ? ScrollRect::Movement::Clamped
                   : Has(words, "free")  ? ScrollRect::Movement::Free
                                         : ScrollRect::Movement::Elastic;
    scroll.Viewport = node.Find("Viewport");
    scroll.Content = node.Find(scroll.Viewport ? "Viewport/Content" : "Content");
    if (!scroll.Content && node.ChildCount()) scroll.Content = node.Child(0);
    (scroll.Vertical ? scroll.VerticalBar : scroll.HorizontalBar) = node.Get<Slider>("Scrollbar");
}

std::vector<NamedAttribute> EngineAttributes() {
    using Text = const std::string&;
    return {
        // --- Place: at, size and insets in canvas units -------------------------------------------------------------
        {"active", [](Node& n, Text v) { n.SetActive(IsYes(v)); }},
        {"tag", [](Node& n, Text v) { n.Tag = v; }},
        {"layer", [](Node& n, Text v) { n.Layer = int(ReadNumbers(v, 1)[0]); }},
        // pivot="left top" or "0 1"
        {"pivot",
         [](Node& n, Text v) {
             bool words = v.find_first_of("0123456789") == v.npos;
             auto numbers = ReadNumbers(v, 2);
             n.SetPivot(words ? ReadPlace(v) : Vec2(numbers[0], numbers[1]));
         }},
        // anchor="right top": what at counts from; "wide" and "tall" stretch with the parent
        {"anchor", [](Node& n, Text v) { SetAnchors(n, v, false); }},
        // dock="right top": anchor and pivot in one
        {"dock", [](Node& n, Text v) { SetAnchors(n, v, true); }},
        // fill="0", "20 10" (across, down) or "left top right bottom": as large as the parent less these insets
        {"fill", Fill},
        {"size",
         [](Node& n, Text v) {
             auto size = ReadNumbers(v, 2);
             RectLayout layout = n.Layout();
             layout.SizeDelta = {size[0], size[1]};
             n.SetLayout(layout);
         }},
        {"at",
         [](Node& n, Text v) {
             auto at = ReadNumbers(v, 3);
             if (n.HasRect()) {
                 RectLayout layout = n.Layout();
                 layout.Position = {at[0], at[1]};
                 n.SetLayout(layout);
                 at = {n.LocalPosition().X, n.LocalPosition().Y, at[2]};
             }
             n.SetLocalPosition({at[0], at[1], at[2]});
         }},
        {"scale",
         [](Node& n, Text v) {
             auto scale = ReadNumbers(v, 1);
             n.SetLocalScale(Vec3(scale[0], scale.size() > 1 ? scale[1] : scale[0], 1));
         }},
        {"angle", [](Node& n, Text v) { n.SetAngle(ReadNumbers(v, 1)[0]); }},

        // camera="1": shows the world, in this order among cameras
        {"camera", [](Node& n, Text v) { n.GetOrAdd<Camera>().Depth = ReadNumbers(v, 1)[0]; }},

        // --- Canvases -----------------------------------------------------------------------------------------------
        // canvas="5": drawn and hit apart from what surrounds it, in this order
        {"canvas",
         [](Node& n, Text v) {
             Canvas& canvas = n.GetOrAdd<Canvas>();
             canvas.OwnSorting = true;
             canvas.SetOrder(int(ReadNumbers(v, 1)[0]));
         }},
        // screen="1334 750": a root canvas, as large as the screen in units of this reference
        {"screen",
         [](Node& n, Text v) {
             auto size = ReadNumbers(v, 2);
             n.GetOrAdd<Canvas>();
             n.GetOrAdd<CanvasScaler>().Reference = {size[0], size[1]};
         }},
        // group="0.5": the alpha of all below; hits and controls: group="1 silent" or "1 through"
        {"group",
         [](Node& n, Text v) {
             CanvasGroup& group = n.GetOrAdd<CanvasGroup>();
             group.Alpha = ReadNumbers(v, 1, 1)[0];
             group.Interactable = !Has(ReadWords(v), "silent");
             group.BlocksHits = !Has(ReadWords(v), "through");
         }},
        {"mask", [](Node& n, Text v) { n.GetOrAdd<Mask>().ShowsGraphic = v == "shown"; }},

        // --- Looks --------------------------------------------------------------------------------------------------
        {"image", [](Node& n, Text v) { n.GetOrAdd<Image>().SetSprite(v); }},
        // shape="tiled", "aspect" (keeps its proportions), "native" (takes the sprite's size)
        {"shape",
         [](Node& n, Text v) {
             Image& image = n.GetOrAdd<Image>();
             if (v == "tiled") image.Shape = Image::Style::Tiled;
             if (v == "aspect") image.KeepAspect = true;
             if (v == "native") image.SetNativeSize();
         }},
        // part="horizontal 0.5": shows only this much of the image; also vertical, round
        {"part",
         [](Node& n, Text v) {
             Image& image = n.GetOrAdd<Image>();
             auto words = ReadWords(v);
             image.Shape = Image::Style::Filled;
             image.FillBy = Has(words, "vertical") ? Image::Fill::Vertical
                            : Has(words, "round")  ? Image::Fill::Radial360
                                                   : Image::Fill::Horizontal;
             image.SetFillAmount(ReadNumbers(v, 2, 1)[1]);
         }},
        // picture="Backgrounds/login": a single picture that stands in no atlas
        {"picture", [](Node& n, Text v) { n.GetOrAdd<RawImage>().Picture = Content::Instance().FindTexture(v); }},
        {"spotlight",
         [](Node& n, Text v) {
             Spotlight& light = n.GetOrAdd<Spotlight>();
             if (v == "round") light.Hole = Spotlight::Shape::Round;
             if (v == "rectangle") light.Hole = Spotlight::Shape::Rectangle;
         }},
        // Text goes into the node's own label, or into its child "Text" where it has another graphic.
        {"text", [](Node& n, Text v) { TextOf(n).SetText(v); }},
        {"font", Styled([](TextStyle& style, Text v) { style.Font = v; })},
        {"fontsize", Styled([](TextStyle& style, Text v) { style.Size = ReadNumbers(v, 1, 28)[0]; })},
        {"ink", Styled([](TextStyle& style, Text v) { style.Tint = NamedColor(v); })},
        // outline="teal-deep 4"
        {"outline", Styled([](TextStyle& style, Text v) {
             auto words = ReadWords(v);
             style.OutlineColor = NamedColor(words.at(0));
             style.Outline = ReadNumbers(v, 2, 3)[1];
         })},
        {"align",
         [](Node& n, Text v) {
             Label& label = TextOf(n);
             Vec2 place = ReadPlace(v);
             label.Across = place.X == 0 ? Align::Left : place.X == 1 ? Align::Right : Align::Center;
             label.Down = place.Y == 0   ? VerticalAlign::Bottom
                          : place.Y == 1 ? VerticalAlign::Top
                                         : VerticalAlign::Middle;
         }},
        {"wrap", [](Node& n, Text v) { TextOf(n).Wrap = IsYes(v); }},
        // shrink="18": makes the text smaller until it fits, down to this size
        {"shrink", [](Node& n, Text v) { TextOf(n).SmallestFit = ReadNumbers(v, 1)[0]; }},
        {"color", [](Node& n, Text v) { GraphicOf(n).Tint = NamedColor(v); }},
        {"grey", [](Node& n, Text v) { GraphicOf(n).Grey = IsYes(v); }},
        {"hits", [](Node& n, Text v) { GraphicOf(n).TakesHits = IsYes(v); }},

        // --- Controls -----------------------------------------------------------------------------------------------
        {"button", [](Node& n, Text) { n.GetOrAdd<Button>(); }},
        // toggle="Mark": the child that shows while it is on
        {"toggle", [](Node& n, Text v) { n.GetOrAdd<Toggle>().Mark = n.Find(v.empty() ? "Mark" : v); }},
        {"on", [](Node& n, Text v) { n.GetOrAdd<Toggle>().SetOnQuietly(IsYes(v)); }},
        {"slider",
         [](Node& n, Text v) {
             Slider& slider = n.GetOrAdd<Slider>();
             slider.Vertical = v == "vertical";
             slider.FillPart = n.FindDeep("Fill");
             slider.Handle = n.FindDeep("Handle");
         }},
        // range="0 100 30": from, to, value
        {"range",
         [](Node& n, Text v) {
             auto range = ReadNumbers(v, 3);
             n.GetOrAdd<Slider>().SetRange(range[0], range[1]);
             n.GetOrAdd<Slider>().SetValue(range[2]);
         }},
        {"scroll", MakeScroll},
        {"input", MakeInput},
        {"usable",
         [](Node& n, Text v) {
             if (auto control = n.Get<Control>()) control->SetInteractable(IsYes(v));
         }},

        // --- Layout of children -------------------------------------------------------------------------------------
        {"row", [](Node& n, Text v) { MakeRow(n, v, false); }},  // row="10": side by side, with this space between
        {"column", [](Node& n, Text v) { MakeRow(n, v, true); }},
        // grid="100 120 8 8": cells of this size with this space between
        {"grid",
         [](Node& n, Text v) {
             GridLayout& grid = n.GetOrAdd<GridLayout>();
             auto numbers = ReadNumbers(v, 4);
             grid.Cell = {numbers[0], numbers[1]};
             grid.Spacing = {numbers[2], numbers[3]};
         }},
        {"columns", [](Node& n, Text v) { n.GetOrAdd<GridLayout>().Columns = int(ReadNumbers(v, 1)[0]); }},
        {"rows", [](Node& n, Text v) { n.GetOrAdd<GridLayout>().Rows = int(ReadNumbers(v, 1)[0]); }},
        {"padding",
         [](Node& n, Text v) {
             auto edges = ReadNumbers(v, 1);
             edges.resize(4, edges[0]);
             if (auto group = n.Get<LayoutGroup>()) group->Padding = {edges[0], edges[2], edges[1], edges[3]};
         }},
        // children="left top", where they stand; "fitted": in their preferred sizes; "stretched": share the rest
        {"children",
         [](Node& n, Text v) {
             auto words = ReadWords(v);
             if (auto group = n.Get<LayoutGroup>()) group->Alignment = ReadPlace(v);
             auto row = n.Get<RowLayout>();
             if (row && Has(words, "fitted")) row->ControlWidth = row->ControlHeight = true;
             if (row && Has(words, "stretched")) {
                 row->ControlWidth = row->ControlHeight = row->ExpandWidth = row->ExpandHeight = true;
             }
         }},
        {"prefer",
         [](Node& n, Text v) {
             auto size = ReadNumbers(v, 2, -1);
             n.GetOrAdd<LayoutElement>().Preferred = {size[0], size[1]};
         }},
        {"loose", [](Node& n, Text v) { n.GetOrAdd<LayoutElement>().Ignore = IsYes(v); }},
        // fit="width height": as large as its content asks
        {"fit",
         [](Node& n, Text v) {
             SizeFitter& fitter = n.GetOrAdd<SizeFitter>();
             fitter.Width = Has(ReadWords(v), "width");
             fitter.Height = Has(ReadWords(v), "height");
         }},

        // --- Motion -------------------------------------------------------------------------------------------------
        {"clips", [](Node& n, Text v) { n.GetOrAdd<Animator>().SetClips(Content::Instance().FindClips(v)); }},
        // figure="Figures/guest idle red+tan": a figure, the animation it begins with, the skins that it always wears
        {"figure",
         [](Node& n, Text v) {
             auto words = ReadWords(v);
             words.resize(3);
             auto play = [&](FigurePlayer& player) {
                 player.SetFigure(Content::Instance().FindFigure(words[0]), words[2]);
                 if (!words[1].empty()) player.Play(words[1], true);
             };
             n.HasRect() ? play(n.GetOrAdd<FigureGraphic>()) : play(n.GetOrAdd<FigureRenderer>());
         }},
        {"particles", MakeParticles},

        // --- The world ----------------------------------------------------------------------------------------------
        {"sprite", [](Node& n, Text v) { n.GetOrAdd<SpriteRenderer>().Picture = Content::Instance().FindSprite(v); }},
        {"order", [](Node& n, Text v) { RendererOf(n).Order = int(ReadNumbers(v, 1)[0]); }},
        {"tint", [](Node& n, Text v) { RendererOf(n).Tint = NamedColor(v); }},
        // hitbox="1.2 0.8 0 0.4": its size and middle
        {"hitbox",
         [](Node& n, Text v) {
             auto box = ReadNumbers(v, 4);
             n.GetOrAdd<HitBox>().Size = {box[0], box[1]};
             n.GetOrAdd<HitBox>().Center = {box[2], box[3]};
         }},

        // add="RedPoint": components of the game, by the names they were given
        {"add",
         [](Node& n, Text v) {
             for (auto& name : ReadWords(v)) AddNamedComponent(n, name);
         }},
    };
}

#pragma once

#include <QColor>
#include <QFont>

#include <array>

/// The colours and the typeface of the interface. The widgets, the style sheets and the tool that draws
/// the interface pictures all take them from here.
namespace theme {

inline constexpr QColor kCanvas{40, 40, 40};  ///< around the photograph
inline constexpr QColor kBar{30, 30, 30};     ///< the top bar and other outer chrome
inline constexpr QColor kPanel{49, 49, 49};   ///< tool panels and dialogs
inline constexpr QColor kWell{31, 31, 31};    ///< edit boxes, lists and other sunken areas
inline constexpr QColor kRaised{66, 66, 66};  ///< a button at rest
inline constexpr QColor kHover{82, 82, 82};   ///< a button under the pointer
inline constexpr QColor kPressed{36, 36, 36}; ///< a button held down
inline constexpr QColor kLine{22, 22, 22};    ///< dividers
inline constexpr QColor kOutline{84, 84, 84}; ///< edges of dialogs and controls
inline constexpr QColor kBright{255, 255, 255};
inline constexpr QColor kText{224, 224, 224};
inline constexpr QColor kDimText{166, 166, 166};
inline constexpr QColor kDisabledText{104, 104, 104};
inline constexpr QColor kAccent{240, 168, 64};
inline constexpr QColor kAccentHover{255, 190, 98};
inline constexpr QColor kAccentPressed{205, 138, 40};
inline constexpr QColor kAccentWash{78, 64, 44}; ///< the face of a checked control
inline constexpr QColor kOnAccent{34, 24, 8};    ///< text on the accent colour
inline constexpr QColor kDanger{235, 106, 90};
inline constexpr QColor kSuccess{122, 196, 128};

struct SNamedColour
{
    const char* name;
    QColor colour;
};

/// The names by which picture tables (`fill=panel`) and style sheets (`@panel`) ask for the colours.
inline constexpr std::array kNamedColours{
    SNamedColour{"canvas", kCanvas},
    SNamedColour{"bar", kBar},
    SNamedColour{"panel", kPanel},
    SNamedColour{"well", kWell},
    SNamedColour{"raised", kRaised},
    SNamedColour{"hover", kHover},
    SNamedColour{"pressed", kPressed},
    SNamedColour{"line", kLine},
    SNamedColour{"outline", kOutline},
    SNamedColour{"bright", kBright},
    SNamedColour{"text", kText},
    SNamedColour{"dimText", kDimText},
    SNamedColour{"disabledText", kDisabledText},
    SNamedColour{"accent", kAccent},
    SNamedColour{"accentHover", kAccentHover},
    SNamedColour{"accentPressed", kAccentPressed},
    SNamedColour{"accentWash", kAccentWash},
    SNamedColour{"onAccent", kOnAccent},
    SNamedColour{"danger", kDanger},
    SNamedColour{"success", kSuccess},
};

inline constexpr const char* kFontFamily = "Inter";
inline constexpr int kFontSize = 12;

[[nodiscard]] inline QFont font(int pixelSize = kFontSize, QFont::Weight weight = QFont::Normal)
{
    QFont result(QString::fromLatin1(kFontFamily));
    result.setPixelSize(pixelSize);
    result.setWeight(weight);
    result.setHintingPreference(QFont::PreferVerticalHinting);
    result.setStyleStrategy(QFont::PreferAntialias);
    return result;
}

} // namespace theme

#include "Target.h"
#include "effects/Commands.h"
#include "platform/Assert.h"

#include <opencv2/core.hpp>

#include <set>

namespace {

cv::Mat noise(int rows, int columns, int channels)
{
    cv::Mat picture(rows, columns, CV_8UC(channels));
    cv::RNG(1).fill(picture, cv::RNG::UNIFORM, 0, 256);
    return picture;
}

/// The name chooses among the shapes that a picture can have, and none.
cv::Mat pictureNamed(effects::_EffectType, const std::string& name)
{
    static const std::array pictures{noise(6, 9, 3), noise(9, 5, 4), noise(7, 7, 1), noise(1, 1, 4), cv::Mat()};
    return pictures[name.size() % pictures.size()];
}

/// As a script and as a frame's description, on a whole picture and on a tile of it.
void runCommands(const QByteArray& input)
{
    static const cv::Mat whole = noise(12, 16, 3);
    const cv::Rect tile(3, 2, 5, 7);
    const effects::_Position position{whole, tile.x, tile.y, whole.cols, whole.rows};
    for (const effects::_Position* place : {static_cast<const effects::_Position*>(nullptr), &position}) {
        const cv::Mat source = place ? whole(tile) : whole;
        cv::Mat picture = source.clone();
        effects::runScript(input.toStdString(), picture, pictureNamed, place);
        effects::fx(picture, picture, -1, nullptr, input.constData(), pictureNamed, place);
        SOLVANE_ASSERT(picture.size() == source.size() && picture.type() == source.type());
    }
}

/// The frames and commands that the menu has not, and its first script for each that it has.
QByteArrayList commandSeeds()
{
    QByteArrayList seeds{"1,0.1,a",
                         "2,0.05,ab",
                         "3,0.2,abcd",
                         "@ frame a @ vignetting ab @ classic",
                         "@ frame2 0.1 8 a a a a ab ab abc abc",
                         "@ muti_texture 1 3 a ab abc"};
    std::set<QByteArray> commands;
    for (const std::string& text : effects::make_menu()) {
        const QByteArray script = QByteArray::fromStdString(text);
        if (commands.insert(script.split(' ').value(1)).second)
            seeds << script;
    }
    return seeds;
}

const fuzz::CRegistration kCommands("effect-commands", {runCommands, commandSeeds});

} // namespace

/*
 * Parses the text tables that describe the pictures. Each line is split into words; a row makes
 * one or more pictures with a first layer, a "+" row adds a layer to the pictures of the latest
 * row, and "folder" sets a prefix for the names that follow. Helpers throw bare messages, and
 * readTable puts file and line in front of them.
 */
#include "Table.h"

#include <QRegularExpression>
#include <QStringList>

#include <array>
#include <utility>

namespace artwork {
namespace {

/// Splits at blanks. Double quotes keep blanks together, and "\n" inside them breaks the line.
QStringList wordsOf(const QString& line)
{
    if (line.count(u'"') % 2 != 0)
        throw CArtworkError("a quotation mark is not closed");
    // Quoted and unquoted pieces that touch form one word, so text="Save as" yields the single
    // word text=Save as, with the quotes dropped.
    static const QRegularExpression kWord(R"((?:[^\s"]|"[^"]*")+)");
    QStringList words;
    for (const QRegularExpressionMatch& match : kWord.globalMatch(line))
        words << match.captured().remove(u'"').replace("\\n", "\n");
    return words;
}

/// The state that a word such as "_hover" or "Disabled" speaks of.
EState stateNamedBy(const QString& word)
{
    // The first hint found wins, so the order matters: "uncheck" must come before "check", which
    // it contains, and "_checked_disabled" is Disabled.
    static constexpr std::array kHints{
        std::pair{"disable", EState::Disabled}, std::pair{"hover", EState::Hover},
        std::pair{"press", EState::Pressed},    std::pair{"uncheck", EState::Normal},
        std::pair{"check", EState::Checked},    std::pair{"select", EState::Checked},
    };
    for (const auto& [hint, state] : kHints) {
        if (word.contains(QLatin1String(hint), Qt::CaseInsensitive))
            return state;
    }
    return EState::Normal;
}

/// "WxH", or "X,Y,WxH" for a layer.
QRect rectOf(const QString& word)
{
    static const QRegularExpression kRect(R"(^(?:(-?\d+),(-?\d+),)?([1-9]\d*)x([1-9]\d*)$)");
    const QRegularExpressionMatch match = kRect.match(word);
    if (!match.hasMatch())
        throw CArtworkError(QString("'%1' is not a size").arg(word));
    // Without "X,Y," the first two groups are empty and convert to 0, so "24x24" is a rectangle at
    // the origin. The pattern itself refuses a width or height of zero.
    const auto number = [&](int index) { return match.captured(index).toInt(); };
    return {number(1), number(2), number(3), number(4)};
}

SLayer layerOf(const QStringList& words)
{
    if (words.size() < 3)
        throw CArtworkError("a row needs a name, a size and a kind");
    SLayer layer{.rect = rectOf(words[1]), .kind = words[2], .attributes = {}};
    // Only the first "=" separates, so a value may contain others. A word without one is a flag
    // with the value "1", and a repeated name keeps its last value.
    for (const QString& word : words.mid(3))
        layer.attributes.insert(word.section(u'=', 0, 0), word.contains(u'=') ? word.section(u'=', 1) : "1");
    return layer;
}

/// One picture for each alternative of a name such as "ok{,_hover,_down=pressed}.png".
QList<SPicture> picturesOf(const QString& name, const SLayer& layer, const QString& origin)
{
    static const QRegularExpression kAlternatives(R"(^(.*)\{(.*)\}(.*)$)");
    const QRegularExpressionMatch match = kAlternatives.match(name);
    const auto picture = [&](const QString& path, const QString& stateWord) {
        // The first row's size becomes that of the picture; its position only shifts the layer.
        return SPicture{path, origin, layer.rect.size(), stateNamedBy(stateWord), {layer}};
    };
    if (!match.hasMatch())
        return {picture(name, {})};

    QList<SPicture> pictures;
    for (const QString& alternative : match.captured(2).split(u',')) {
        // Text before "=" goes into the path and text after it names the state; without "=" one
        // word does both. The example gives ok.png as Normal, ok_hover.png as Hover and
        // ok_down.png as Pressed.
        const QString path = match.captured(1) + alternative.section(u'=', 0, 0) + match.captured(3);
        pictures << picture(path, alternative.section(u'=', -1));
    }
    return pictures;
}

} // namespace

QList<SPicture> readTable(const QString& fileName, const QString& text)
{
    QList<SPicture> pictures;
    QString folder;
    // Index of the first picture made by the latest row; from there to the end of the list are all
    // its alternatives.
    qsizetype rowStart = 0;
    int lineNumber = 0;
    for (const QString& line : text.split(u'\n')) {
        // Counted before blank lines and comments are skipped, so the number matches the file.
        const QString origin = QString("%1:%2").arg(fileName).arg(++lineNumber);
        if (line.trimmed().isEmpty() || line.trimmed().startsWith(u'#'))
            continue;
        try {
            const QStringList words = wordsOf(line);
            if (words[0] == "folder") {
                // A bare "folder" goes back to no prefix. A folder that starts with a slash makes
                // paths that addPicture takes from the root of the pack.
                folder = words.size() > 1 ? words[1] + u'/' : QString();
            } else if (words[0] == "+") {
                for (qsizetype i = rowStart; i < pictures.size(); ++i)
                    pictures[i].layers << layerOf(words);
            } else {
                // Must be taken before the new pictures are appended, or "+" rows would miss them.
                rowStart = pictures.size();
                pictures << picturesOf(folder + words[0], layerOf(words), origin);
            }
        } catch (const CArtworkError& error) {
            throw CArtworkError(origin + ": " + error.what());
        }
    }
    return pictures;
}

} // namespace artwork

// Draws the collage templates into <stage>/Resources/template1, template2 and so on.

#include "Drawing.h"

#include <QDir>
#include <QSaveFile>
#include <QXmlStreamWriter>

#include <future>
#include <iostream>

namespace {

using namespace artwork;

/// One template's folder: its pictures and the description that names them.
class CTemplateFolder
{
public:
    CTemplateFolder(const QString& path, const SDesign& design) : m_folder(path), m_design(design), m_xml(&m_text) {}

    // Empties the folder, saves the pictures while the description grows in memory, and writes
    // data.xml last, only if everything before it succeeded. A failure does not stop the remaining
    // pictures; it is remembered in m_bWritten. Call it once per object, as a second run would
    // append to the same text.
    bool write()
    {
        m_bWritten = m_folder.removeRecursively() && m_folder.mkpath(".");
        m_xml.setAutoFormatting(true);
        m_xml.writeStartDocument();
        m_xml.writeStartElement("Splice");
        writeBackground();
        writeCells();
        m_xml.writeEndDocument();

        QSaveFile file(m_folder.filePath("data.xml"));
        return m_bWritten && file.open(QIODevice::WriteOnly) && file.write(m_text) == m_text.size() && file.commit();
    }

private:
    // Returns the name so that a call can stand where the description needs it. A later success
    // cannot clear an earlier failure.
    QString save(const QImage& picture, const QString& name)
    {
        m_bWritten &= picture.save(m_folder.filePath(name));
        return name;
    }

    void writeNumbers(std::initializer_list<std::pair<const char*, int>> numbers)
    {
        for (const auto& [tag, value] : numbers)
            m_xml.writeTextElement(tag, QString::number(value));
    }

    void writeBackground()
    {
        const QImage backdrop = backdropOf(m_design);
        save(iconOf(m_design, backdrop, 1), "icon.png");
        save(iconOf(m_design, backdrop, 2), "icon@2x.png");
        m_xml.writeStartElement("BackgroundGraphic");
        m_xml.writeTextElement("ImageName", save(backdrop, "1.png"));
        writeNumbers({{"W", m_design.size.width()}, {"H", m_design.size.height()}});
        m_xml.writeEndElement();
    }

    // Lists all fasteners before the first photo cell, so each of them lies above every photo.
    // Numbering runs on through both loops: two taped cells give fasteners 1 and 2, then photo
    // cells 3 and 4.
    void writeCells()
    {
        m_xml.writeStartElement("GraphicsList");
        // What comes first lies on top.
        for (int index = 0; m_design.fastener != EFastener::None && index < m_design.cells.size(); ++index) {
            const SCell& cell = m_design.cells[index];
            const QString picture = save(fastenerOf(m_design, index), QString("fastener%1.png").arg(index + 1));
            writeItem(picture, {fastenerRect(cell), cell.rotation}, false);
        }
        for (const SCell& cell : m_design.cells) {
            const QString picture = QString("empty%1x%2.png").arg(cell.rect.width()).arg(cell.rect.height());
            // Cells of equal size share one placeholder. The test is reliable because write() has
            // emptied the folder first.
            if (!m_folder.exists(picture))
                save(placeholderOf(cell.rect.size()), picture);
            writeItem(picture, cell, true);
        }
        m_xml.writeEndElement();
    }

    void writeItem(const QString& picture, const SCell& cell, bool takesPhoto)
    {
        m_xml.writeStartElement("GraphicsItem");
        m_xml.writeTextElement("ImageName", picture);
        writeNumbers({{"ImageID", ++m_iItems},
                      {"Drop", takesPhoto},
                      {"Rotation", cell.rotation},
                      {"X", cell.rect.x()},
                      {"Y", cell.rect.y()},
                      {"W", cell.rect.width()},
                      {"H", cell.rect.height()}});
        m_xml.writeEndElement();
    }

    QDir m_folder;
    SDesign m_design;
    // Must stay ahead of m_xml, which writes into it through a pointer from construction on.
    QByteArray m_text;
    QXmlStreamWriter m_xml;
    int m_iItems = 0;
    bool m_bWritten = false;
};

} // namespace

int main(int argc, char** argv)
{
    if (argc != 2) {
        std::cerr << "usage: artwork_collage <stage>\n";
        return 2;
    }
    const QDir stage(QString::fromLocal8Bit(argv[1]));
    std::vector<std::future<bool>> jobs;
    for (const SDesign& design : designs()) {
        const QString path = stage.absoluteFilePath(QString("Resources/template%1").arg(jobs.size() + 1));
        // Captures by value, so each thread owns its path and design and does not depend on the
        // loop's temporary list.
        jobs.push_back(std::async(std::launch::async, [=] { return CTemplateFolder(path, design).write(); }));
    }
    // Waits for the jobs in order and stops asking at the first failure. The other threads still
    // finish, because a future from std::async blocks in its destructor until its job is done.
    if (std::ranges::all_of(jobs, &std::future<bool>::get))
        return 0;
    std::cerr << "A collage template could not be written\n";
    return 1;
}

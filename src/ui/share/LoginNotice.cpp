/*
 * Stacks a picture, a heading and details in a centred column, and say() replaces all three at
 * once.
 */
#include "ui/share/LoginNotice.h"

#include "ui/common/PhraseLabel.h"
#include "ui/common/Resources.h"

#include <QBoxLayout>
#include <QLabel>

CLoginNotice::CLoginNotice(QWidget* parent)
    : QWidget(parent), m_pPicture(new QLabel(this)), m_pHeading(new QLabel(this)), m_pDetails(new CPhraseLabel(this))
{
    setObjectName("loginNotice");
    setMinimumSize(500, 500);
    m_pHeading->setObjectName("noticeHeading");
    m_pDetails->setObjectName("noticeDetails");
    // The fixed size keeps the picture and heading in place however long the details are.
    m_pDetails->setFixedSize(320, 46);
    m_pDetails->setAlignment(Qt::AlignHCenter | Qt::AlignTop);

    auto* column = new QVBoxLayout(this);
    // The gaps are given one by one below, so the layout adds none of its own.
    column->setSpacing(0);
    column->addStretch();
    // Sits between the equal stretches, so it lowers the whole group by half its height, 6 pixels.
    column->addSpacing(12);
    column->addWidget(m_pPicture, 0, Qt::AlignHCenter);
    column->addSpacing(18);
    column->addWidget(m_pHeading, 0, Qt::AlignHCenter);
    column->addSpacing(6);
    column->addWidget(m_pDetails, 0, Qt::AlignHCenter);
    column->addStretch();
}

void CLoginNotice::say(const QString& picture, const QString& heading, const QString& details)
{
    m_pPicture->setPixmap(resources::pixmap("ShareView/pic/" + picture));
    m_pHeading->setText(heading);
    // Details left out by the caller arrive as an empty string, which clears those of the previous
    // notice.
    m_pDetails->setText(details);
}

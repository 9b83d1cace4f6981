#include "nodes/AlgorithmNode.h"

#include "engine/image/ImageEntity.h"

namespace ZOR {

EChain CAlgorithmNode::step()
{
    CImageEntity* source = sourceEntity();
    CImageEntity* target = targetEntity();
    if (!source || !target)
        return EChain::Continue;

    const SJob job{*source, *target, source->picture()};
    return job.picture ? process(job) : onMissingPicture();
}

void CAlgorithmNode::warnIfTargetDiffers(const SJob& job, const char* text) const
{
    const pixel::SharedImage held = job.target.picture();
    if (held && pixel::sizeOf(held.get()) != job.size())
        warn(text);
}

EChain CAlgorithmNode::deliver(const SJob& job, pixel::SharedImage result)
{
    return job.target.storeImage(std::move(result)) ? EChain::Continue : failToStore(job);
}

EChain CAlgorithmNode::failToStore(const SJob& job)
{
    return fail(QStringLiteral("Can not store the result of %1 in %2").arg(getName(), job.target.getName()));
}

} // namespace ZOR

/*
 * Queues the playback components for an entity, with start values that draw nothing until a clip
 * is applied; those for a blend target are added only on request.
 */
namespace Streethaul.Sim.CrowdAnim;

public static class ShaderUtils
{
    public static void AddShaderComponents(EntityCommandBuffer commandBuffer, Entity entity, bool includeTransition)
    {
        commandBuffer.Add(entity, new ShaderPlaybackTime { Value = -1 });
        commandBuffer.Add(entity, new ShaderFrameCount());
        commandBuffer.Add(entity, new ShaderFrameOffset());
        commandBuffer.Add(entity, new ShaderFrameStepInv());
        commandBuffer.Add(entity, new ShaderClipLength());
        commandBuffer.Add(entity, new ShaderTimeOffset());
        commandBuffer.Add(entity, new ShaderAnimSpeed());
        commandBuffer.Add(entity, FigurePose.None);
        if (!includeTransition)
            return;
        // Zeros mean no blend here: the offset (0, 0) alone would pass as a target, but the step
        // and the duration must also be above 0.
        commandBuffer.Add(entity, new ShaderTargetPlaybackTime());
        commandBuffer.Add(entity, new ShaderTransitionTime());
        commandBuffer.Add(entity, new ShaderTargetFrameStepInvData());
        commandBuffer.Add(entity, new ShaderTargetFrameOffsetData());
    }
}

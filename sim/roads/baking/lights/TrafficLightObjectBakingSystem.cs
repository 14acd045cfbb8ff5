/*
 * Resolves the group reference that the baker stored in each frame, and prepares the frames for
 * damage if the settings support it. Without general settings, damage counts as unsupported.
 */
using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Roads;

/// <summary>Makes each set of lamps on a light post show the state of its light group.</summary>
[RunsAfter<TrafficLightConversionSystem>]
public sealed class TrafficLightObjectBakingSystem : BakingSystem
{
    Query frames = null!;

    protected override void OnCreate()
    {
        // Includes templates, so that posts created from them have resolved references too.
        frames = Entities.Query().Present<LightFrameHandlerEntityComponent>().WithTemplates();
        RunsOnlyWith(frames);
    }

    protected override void OnUpdate()
    {
        var canBreak = Entities.HasSingleton<CommonGeneralSettingsReference>()
            && Entities.Singleton<CommonGeneralSettingsReference>().Config.PropsDamageSupport;
        foreach (var frame in frames.ToArray())
        {
            // Written through the reference before any tag is added, because adding a component
            // can move the frame's data.
            ref var group = ref Entities.Write<LightFrameHandlerEntityComponent>(frame).RelatedEntityHandler;
            group = Entities.GetEntity(group);
            if (!canBreak)
                continue;
            Entities.Add<PropsDamagedTag>(frame);
            Entities.SetEnabled<PropsDamagedTag>(frame, false);
        }
    }
}

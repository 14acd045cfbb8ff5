using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;

namespace Streethaul.Content;

/// <summary>
/// Switches off the lamps of a traffic light while its post lies in the street. The lamps are mesh entities whose parent is the post.
/// </summary>
[CreatedOnRequest]
[RunsIn<LateSimulationGroup>]
public sealed class LampsGoOutSystem : EntitySystem
{
    Query lights = null!;

    protected override void OnCreate() => lights = Entities.Query().All<Parent>().Present<MeshInstance>();

    protected override void OnUpdate()
    {
        foreach (var chunk in lights)
        {
            var posts = chunk.Read<Parent>();
            var isLit = chunk.Enabled<MeshInstance>();
            foreach (var i in chunk)
                if (Entities.Has<LightPropTag>(posts[i].Value))
                    isLit[i] = !Entities.IsEnabled<PropsDamagedTag>(posts[i].Value);
        }
    }
}

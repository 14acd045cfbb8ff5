using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>Shows an object for some seconds whenever a pedestrian reaches a node.</summary>
public sealed class ShownForVisitors : SceneComponent
{
    SceneObject shown = null!;
    float duration; // seconds
    double endsAt;

    public static void Add(PedestrianNode node, SceneObject shown, float duration)
    {
        shown.SetActive(false);
        var o = node.Object.Scene.Create("Visitors");
        var visitors = o.Add<ShownForVisitors>(v =>
        {
            v.shown = shown;
            v.duration = duration;
        });
        o.Add<TriggerNodeHybridListener>(l => l.entityNodeRef = new() { Id = node.UniqueID }).OnTriggerEnter +=
            (_, _, _) => visitors.endsAt = visitors.Host.Time.Now + visitors.duration;
    }

    protected override void EachFrame() => shown.SetActive(Host.Time.Now < endsAt);
}

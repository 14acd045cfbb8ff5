using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>Spouts for a while whenever somebody steps onto its place.</summary>
public sealed class StepFountain : SceneComponent
{
    const float Duration = 3; // seconds

    SceneObject water = null!;
    double endsAt;

    /// <summary>Beside every such node of a town that lives.</summary>
    public static void AddAll(Town town)
    {
        foreach (var node in town.Roads.Object.GetInChildren<PedestrianNode>().Where(node => node.PedestrianNodeType == PedestrianNodeType.Trigger).ToArray())
            Add(node, node.Transform.Position + Vector3.UnitZ * 2);
    }

    static void Add(PedestrianNode node, Vector3 place)
    {
        var o = node.Object.Scene.Create("Fountain");
        o.Transform.Position = place;
        var fountain = o.Add<StepFountain>(f =>
        {
            f.water = o.Scene.Create(LooseProps.Water);
            f.water.Transform.Position = place;
            f.water.SetActive(false);
        });
        o.Add<TriggerNodeHybridListener>(l => l.entityNodeRef = new() { Id = node.UniqueID }).OnTriggerEnter += (_, _, _) => fountain.endsAt = fountain.Host.Time.Now + Duration;
    }

    protected override void EachFrame() => water.SetActive(Host.Time.Now < endsAt);
}

using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Samples;

/// <summary>Shows cars that have exploded as wrecks, like <see cref="WreckedHull"/>, until they are removed.</summary>
[CreatedOnRequest]
[RunsIn<StructuralSystemGroup>]
[RunsAfter<CarVfxExplodeSystem>]
public sealed class WreckLookSystem : EntitySystem
{
    Query wrecks = null!;

    protected override void OnCreate() => RunsOnlyWith(wrecks = Entities.Query().All<CarExplodeRequestedTag, CarStartExplodeComponent>());

    protected override void OnUpdate()
    {
        foreach (var car in wrecks.ToArray())
        {
            var explosion = Entities.Read<CarStartExplodeComponent>(car);
            if (explosion.ExplodeIsEnabled == 1)
                Show(car, explosion.EnableTimeStamp + TrafficPoolSystem.MAX_EXPLODE_DURATION_TIME - (float)World.Time.ElapsedTime);
        }
    }

    void Show(Entity car, float secondsLeft)
    {
        // The body of the player's car is a scene object. Its wheels are entities like those of all others.
        if (Entities.TryRead(car, out SceneObjectRef hull))
            hull.GetValue()?.GetOrAdd<WreckedHull>().Burn(secondsLeft);
        if (!Entities.TryRead<DynamicBuffer<Companion>>(car, out var parts))
            return;
        foreach (var part in parts)
        {
            if (!Entities.Has<MeshInstance>(part.Value))
                continue;
            ref var shown = ref Entities.Write<MeshInstance>(part.Value);
            shown.Material = WreckedHull.Burnt;
            shown.Tint = null;
            shown.Value = WreckedHull.ShareLeft(secondsLeft);
        }
    }
}

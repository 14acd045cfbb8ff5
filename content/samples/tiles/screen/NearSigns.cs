using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Content.Samples;

/// <summary>
/// Shows signs at the places to which a person can be sent, but only round the pointer. With all of them, nobody would see the streets.
/// </summary>
sealed class NearSigns : WorldEntitySelectorService
{
    const float Reach = 14; // metres

    Vector3 pointer;

    protected override Query GetSceneEntityQuery() => Entities.Query().All<NodeSettingsComponent, LocalTransform>();

    protected override void EachFrame()
    {
        var ray = Camera.Main!.ScreenRay(Host.Input.Mouse.Position);
        pointer = ray.At(-ray.Origin.Y / ray.Direction.Y);
        base.EachFrame();
    }

    protected override bool IsAvailable(Entity place) =>
        Vector3.DistanceSquared(Entities.Read<LocalTransform>(place).Position, pointer) < Reach * Reach;

    public void Hide()
    {
        Draw = false;
        ClearAll();
    }
}

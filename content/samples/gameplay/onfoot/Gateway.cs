using Streethaul.Sim.Samples.Level;

namespace Streethaul.Content.Samples;

/// <summary>An arch between two houses. A player who walks through it appears at the same arch in another scene.</summary>
static class Gateway
{
    // Position in metres from the town's origin. It has to be the same in every scene, because the player appears at the trigger's
    // position.
    static readonly Vector2 place = new(79.25f, 85.5f);

    static readonly Vector3 room = new(6, 3, 3);

    public static void Add(Town town, string leadsTo)
    {
        var scene = town.Root.Scene;
        var arch = scene.Create("Gateway", town.Root);
        arch.Layer = Layers.Props;
        arch.Transform.Position = town.At(place.X, place.Y);
        arch.Add<MeshRenderer>(r =>
        {
            r.Mesh = GatewayModel.Mesh;
            r.Material = CityMaterials.Plain;
        });
        foreach (var pillar in GatewayModel.Pillars)
            arch.Add<BoxCollider>(c =>
            {
                c.Center = pillar.Center;
                c.Size = pillar.Size;
            });

        var trigger = scene.Create("Door to the " + leadsTo);
        trigger.Transform.Position = arch.Transform.Position;
        trigger.Add<BoxCollider>(c =>
        {
            c.IsTrigger = true;
            c.Center = new(0, room.Y / 2, 0);
            c.Size = room;
        });
        trigger.Add<TriggerAuthoring>(t =>
        {
            t.triggerType = TriggerType.LoadScene;
            t.availablebyDefault = true;
            t.hasScene = true;
            t.sceneName = leadsTo;
        });
        town.Baked.Add(trigger);
    }
}

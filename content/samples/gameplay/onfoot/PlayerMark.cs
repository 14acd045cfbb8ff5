using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>A ring under the player, because the other members of the squad look the same.</summary>
sealed class PlayerMark : SceneComponent
{
    /// <summary>Scale of the ring's model, which normally marks the place of a job.</summary>
    const float Size = 0.12f;

    const float Height = 0.06f; // metres

    PlayerActorTracker player = null!;
    MeshRenderer ring = null!;

    /// <summary>Runs after all characters have moved.</summary>
    public override int Order => 1600;

    public static void Add(Scene scene, PlayerActorTracker player)
    {
        var mark = scene.Create("Player's mark");
        mark.Transform.LocalScale = new(Size);
        var paint = new PropertyBlock();
        paint.SetColor("_Color", Look.Accent);
        var ring = mark.Add<MeshRenderer>(r =>
        {
            r.Mesh = JobMarkerModels.Ring;
            r.Material = CityMaterials.JobRing;
            r.Properties = paint;
            r.CastsShadow = false;
        });
        mark.Add<PlayerMark>(m =>
        {
            m.player = player;
            m.ring = ring;
        });
    }

    protected override void LateFrame()
    {
        ring.IsVisible = player.Actor?.Get<NpcBehaviourBase>() is { IsAlive: true };
        if (ring.IsVisible)
            Transform.Position = player.Actor!.Transform.Position + new Vector3(0, Height, 0);
    }
}

namespace Streethaul.Content;

/// <summary>Raindrops on the windscreen. The rain controller sets "_Strength" and "_Speed" of the material.</summary>
public sealed class WetWindscreen : SceneComponent
{
    static readonly PropertyId strength = "_Strength";

    /// <summary>The material of the running game's windscreen.</summary>
    public static Material MaterialOf(Host host) => host.ServiceOrNew<Glass>().Material;

    MeshRenderer pane = null!;

    public static void Add(SceneObject cab) =>
        Parts.AddMesh(cab, CockpitModel.Windscreen, MaterialOf(cab.Scene.Host)).Add<WetWindscreen>();

    protected override void Wake() => pane = Get<MeshRenderer>()!;

    /// <summary>Hides the dry pane, as drawing it would cost as much as drawing a wet one.</summary>
    protected override void EachFrame() => pane.IsVisible = pane.Material!.GetFloat(strength) > 0;

    sealed class Glass
    {
        public readonly Material Material = new(Shaders.WetGlass) { Name = "Windscreen", IsTransparent = true };
    }
}

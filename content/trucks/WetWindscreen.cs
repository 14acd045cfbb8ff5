namespace Streethaul.Content;

/// <summary>Drops that run over the windscreen. Whoever makes it rain sets "_Strength" and "_Speed" of the material.</summary>
public sealed class WetWindscreen : SceneComponent
{
    static readonly PropertyId strength = "_Strength";

    /// <summary>The one of a running game.</summary>
    public static Material MaterialOf(Host host) => host.ServiceOrNew<Glass>().Material;

    MeshRenderer pane = null!;

    public static void Add(SceneObject cab) =>
        Parts.Shown(cab, CockpitModel.Windscreen, MaterialOf(cab.Scene.Host)).Add<WetWindscreen>();

    protected override void Wake() => pane = Get<MeshRenderer>()!;

    /// <summary>A dry pane would cost as much as a wet one.</summary>
    protected override void EachFrame() => pane.IsVisible = pane.Material!.GetFloat(strength) > 0;

    sealed class Glass
    {
        public readonly Material Material = new(Shaders.WetGlass) { Name = "Windscreen", IsTransparent = true };
    }
}

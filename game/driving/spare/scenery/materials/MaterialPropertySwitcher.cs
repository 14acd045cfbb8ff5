namespace Streethaul.Driving;

/// <summary>Turns the wave effect on and off in its object's own copy of a material.</summary>
public sealed class MaterialPropertySwitcher : SceneComponent
{
    static readonly PropertyId wave = "_Enable_Wave";
    Material? material;

    protected override void Wake()
    {
        if (Get<MeshRenderer>() is { Material: { } shared } renderer)
            renderer.Material = material = shared.Copy();
    }

    public void Toggle(bool on) => material?.SetInt(wave, on ? 1 : 0);
}

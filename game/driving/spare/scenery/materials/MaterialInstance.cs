namespace Streethaul.Driving;

/// <summary>Gives a line its own copy of its material, so that changes affect no other line.</summary>
public sealed class MaterialInstance : SceneComponent
{
    public Material? _Material;

    protected override void Wake()
    {
        if (_Material is not null)
            return;
        if (Get<LineRenderer>() is { Material: { } shared } line)
            line.Material = _Material = shared.Copy();
        else
            Log.Error("Couldn't find material");
    }
}

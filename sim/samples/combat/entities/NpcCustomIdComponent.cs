namespace Streethaul.Sim.Samples;

/// <summary>Gives a character an id of its scene's own.</summary>
public sealed class NpcCustomIdComponent : SceneComponent, INpcIDProvider
{
    public string id = "";

    public string ID => id;
}

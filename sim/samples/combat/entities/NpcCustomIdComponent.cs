namespace Streethaul.Sim.Samples;

/// <summary>Gives a character of the scene's own the key by which factories know who sits in a car in its place.</summary>
public sealed class NpcCustomIdComponent : SceneComponent, INpcIDProvider
{
    public string id = "";

    public string ID => id;
}

namespace Streethaul.Sim.Samples;

/// <summary>
/// On a character that a scene makes itself: the key of the character that sits in a car in its place. Factories create the latter.
/// </summary>
public sealed class NpcCustomIdComponent : SceneComponent, INpcIDProvider
{
    public string id = "";

    public string ID => id;
}

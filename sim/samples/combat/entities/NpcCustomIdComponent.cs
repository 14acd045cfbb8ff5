namespace Streethaul.Sim.Samples;

/// <summary>
/// The key of the character that replaces this one while it sits in a car. It is needed for characters that the scene's own code creates.
/// </summary>
public sealed class NpcCustomIdComponent : SceneComponent, INpcIDProvider
{
    public string id = "";

    public string ID => id;
}

namespace Streethaul.Sim.Samples;

/// <summary>On a character that the scene's own code creates: the key of the character that replaces it while it sits in a car.</summary>
public sealed class NpcCustomIdComponent : SceneComponent, INpcIDProvider
{
    public string id = "";

    public string ID => id;
}

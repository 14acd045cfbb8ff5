namespace Streethaul.Sim.Samples;

/// <summary>The template for one kind of character. A tag on the same entity tells the kind.</summary>
public struct NpcTemplateComponent
{
    public Entity TemplateEntity;
}

public struct PlayerNpcTemplateTag;

public struct PlayerMobNpcTemplateTag;

public struct PoliceNpcTemplateTag;

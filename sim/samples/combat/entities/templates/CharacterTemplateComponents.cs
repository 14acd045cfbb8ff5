namespace Streethaul.Sim.Samples;

/// <summary>Names the template from which characters of one kind are made. The kind is told by a tag beside it.</summary>
public struct NpcTemplateComponent
{
    public Entity TemplateEntity;
}

public struct PlayerNpcTemplateTag;

public struct PlayerMobNpcTemplateTag;

public struct PoliceNpcTemplateTag;

namespace Streethaul.Sim.Roads;

/// <summary>A set of lamps that faces one direction. A missing lamp is the null entity.</summary>
public struct LightFrameData
{
    public Vector3 IndexPosition;
    public Entity RedEntity;
    public Entity YellowEntity;
    public Entity GreenEntity;
}

/// <summary>One of the lamp frames of a light post.</summary>
public struct LightFrameEntityHolderElement
{
    public Entity FrameEntity;
}

/// <summary>The light handler whose state the frame shows.</summary>
public struct LightFrameHandlerEntityComponent
{
    public Entity RelatedEntityHandler;
}

/// <summary>The state whose lamps are on now.</summary>
public struct LightFrameHandlerStateComponent
{
    public LightState CurrentLightState;
}

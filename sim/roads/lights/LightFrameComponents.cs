namespace Streethaul.Sim.Roads;

/// <summary>A set of lamps that looks one way. A lamp that it lacks is the null entity.</summary>
public struct LightFrameData
{
    public Vector3 IndexPosition;
    public Entity RedEntity;
    public Entity YellowEntity;
    public Entity GreenEntity;
}

/// <summary>In the buffer of a light post: one of its lamp frames.</summary>
public struct LightFrameEntityHolderElement
{
    public Entity FrameEntity;
}

/// <summary>The light handler whose state the frame shows.</summary>
public struct LightFrameHandlerEntityComponent
{
    public Entity RelatedEntityHandler;
}

/// <summary>The state whose lamps are lit now.</summary>
public struct LightFrameHandlerStateComponent
{
    public LightState CurrentLightState;
}

namespace Streethaul.Sim.Roads.Runtime;

/// <summary>A road object that was placed from a template of another road-building tool.</summary>
public interface ICustomTemplateRoad : IRoadObject;

public abstract class RoadWrapperBase(SceneObject sceneObject)
{
    public SceneObject SceneObject => sceneObject;
    public string Name => sceneObject.Name;
}

namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Stores which template of another road-building tool a road piece represents.</summary>
public sealed class RSTemplateBinding : SceneComponent
{
    public SceneObject? BindSourceTemplate { get; set; }
    public RoadSegmentCreator? RoadSegmentCreator { get; set; }
    public bool LockAutoRecreation { get; set; }
    public SceneObject? SelectedSceneObject { get; set; }

    /// <summary>Name of the component type that marks the template's objects.</summary>
    public string ScriptBindingType { get; set; } = "";
    public SceneObject[] BindTemplates { get; set; } = [];

    public bool FindAvailable => ScriptBindingType != "";
    public bool Found => BindTemplates.Length > 0;
    public bool BindAvailable => SelectedSceneObject.Exists();

    public void Find()
    {
        if (TypeHelper.ByName(ScriptBindingType) is { } type)
            BindTemplates = [.. ObjectUtils.FindObjectsOfType(type).Select(component => component.Object)];
        else
            Log.Info($"RoadSegmentTemplateBinding. Type '{ScriptBindingType}' not found.");
    }
}

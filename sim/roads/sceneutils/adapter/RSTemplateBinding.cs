namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Says which template of the other tool a road piece stands for.</summary>
public sealed class RSTemplateBinding : SceneComponent
{
    public SceneObject? BindSourceTemplate { get; set; }
    public RoadSegmentCreator? RoadSegmentCreator { get; set; }
    public bool LockAutoRecreation { get; set; }
    public SceneObject? SelectedSceneObject { get; set; }

    /// <summary>The component that marks the template's objects, by its name.</summary>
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

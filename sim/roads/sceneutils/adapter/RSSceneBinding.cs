namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Remembers from which object, such as a drawn street, a generator has built a road piece.</summary>
public sealed class RSSceneBinding : SceneComponent
{
    public RoadSegmentCreator? RoadSegmentCreator { get; set; }
    public SceneObject? SelectedSceneObject { get; set; }

    /// <summary>If true, the piece stays as it is when the roads are built again.</summary>
    public bool lockAutoRecreation;
    public RSGenType rsGenType;
    public string bindingName = "";
    public int bindingHash;

    public bool HasSceneObject => SelectedSceneObject.Exists();
    public bool SplineRoad => rsGenType == RSGenType.SplineRoad;

    public void SetBinding(SceneObject sceneObject, int hash)
    {
        SelectedSceneObject = sceneObject;
        bindingHash = hash;
        RoadSegmentCreator = Get<RoadSegmentCreator>();
        Rebind();
    }

    /// <summary>Updates the stored name of the source.</summary>
    public void Rebind() => bindingName = SelectedSceneObject?.Name ?? bindingName;

    /// <summary>Finds the source again after the scene was reloaded: by the hash of its position, or else by its name.</summary>
    public bool RestoreSceneObject(IReadOnlyDictionary<int, IRoadObject> bindData, bool allowByName)
    {
        if (!bindData.TryGetValue(bindingHash, out var source))
            return allowByName && RestoreSceneObjectByName();
        SelectedSceneObject = source.SceneObject;
        return true;
    }

    public bool RestoreSceneObjectByName()
    {
        if (bindingName == "" || Host.Find(bindingName) is not { } source)
            return false;
        SelectedSceneObject = source;
        return true;
    }
}

namespace Streethaul.Sim;

/// <summary>
/// Shows a marker at every entity of one kind, and a button at each that can be selected. It remembers the entity whose button was clicked
/// last. Callers can show their own sets of buttons instead.
/// </summary>
/// <typeparam name="T">The component of a button.</typeparam>
public abstract class EntitySceneSelectorServiceBase<T> : SimpleFactoryBase<T>, IEntityNodeSelectorService where T : SceneComponent
{
    public const string DefaultKey = "DefaultButtons";
    private protected const string Label = "Select";

    /// <summary>One button of a caller's set.</summary>
    public sealed class SceneEntityData
    {
        public T? Button { get; set; }

        /// <summary>Must differ from the indexes of entities that have a button.</summary>
        public int BindingID { get; set; }
        public Vector3 Position { get; set; }
        public Quaternion Rotation { get; set; } = Quaternion.Identity;
        public Action? OnClick { get; set; }
    }

    public bool draw, drawSceneMesh = true;
    public Mesh? sceneMesh;
    public Material? defaultMaterial, selectedMaterial;
    public Vector3 meshOffset;
    public int meshLayer;

    /// <summary>Each button with its entity, by the entity's index or the caller's id. A caller's own button has no entity.</summary>
    readonly Dictionary<int, (T Button, Entity Entity)> buttonBinding = [];
    readonly Dictionary<string, List<SceneEntityData>> sceneButtons = [];
    Query sceneEntityQuery = null!;
    FrameMarkers markers = null!;

    public Entity SelectedEntity { get; private set; }
    public event Action<Entity>? OnEntitySelected;

    /// <summary>When set to false, the buttons stay where they are until they are cleared.</summary>
    public bool Draw
    {
        get => draw;
        set => Enabled = draw = value;
    }

    public bool DrawSceneMeshFlag => draw && drawSceneMesh;
    protected EntityManager Entities => DefaultWorldHolder.Of(Host).Entities;

    protected abstract Query GetSceneEntityQuery();
    protected abstract void InitWorldButton(T button, Entity entity, Vector3 position, Action onClick, string text);
    protected abstract void InitButton(T button, SceneEntityData data);
    protected abstract void UpdateButtonPosition(T button, SceneEntityData data);
    protected virtual bool IsAvailable(Entity entity) => true;

    protected override void Wake()
    {
        base.Wake();
        sceneEntityQuery = GetSceneEntityQuery();
        markers = new FrameMarkers(Entities);
    }

    public virtual void Initialize() => Populate();
    public void RaiseOnSelect(Entity entity) => OnEntitySelected?.Invoke(entity);

    protected override void EachFrame()
    {
        if (draw)
            ShowAll();
    }

    /// <param name="onSelect">The click handler of new buttons. Null raises <see cref="OnEntitySelected"/>.</param>
    public void ShowAll(Action<Entity>? onSelect = null)
    {
        markers.Begin();
        if (!ShowOwnSets())
            ShowEntities(onSelect ?? RaiseOnSelect);
        markers.End();
    }

    void ShowEntities(Action<Entity> onSelect)
    {
        ReleaseGone();
        foreach (var entity in sceneEntityQuery.ToArray())
        {
            var place = Entities.Read<LocalTransform>(entity);
            ShowButton(entity, place.Position, onSelect);
            DrawMarker(entity, place.Position, place.Rotation);
        }
    }

    bool ShowOwnSets()
    {
        var hasAny = false;
        foreach (var set in sceneButtons.Values)
            foreach (var data in set)
            {
                UpdateButtonPosition(data.Button!, data);
                DrawMarker(Entity.Null, data.Position, data.Rotation);
                hasAny = true;
            }
        return hasAny;
    }

    // ---- buttons for entities ----

    void ShowButton(Entity entity, Vector3 position, Action<Entity> onSelect)
    {
        if (!IsAvailable(entity))
        {
            Release(entity.Index);
            return;
        }
        if (buttonBinding.ContainsKey(entity.Index) || Get() is not { } button)
            return;
        buttonBinding[entity.Index] = (button, entity);
        InitWorldButton(button, entity, position, () =>
        {
            SelectedEntity = entity;
            onSelect(entity);
        }, Label);
    }

    /// <summary>Releases buttons of destroyed entities. Otherwise a new entity with the same index would get no button.</summary>
    void ReleaseGone()
    {
        foreach (var (index, (_, entity)) in buttonBinding.ToArray())
            if (entity != Entity.Null && !Entities.Exists(entity))
                Release(index);
    }

    void Release(int index)
    {
        if (!buttonBinding.Remove(index, out var bound))
            return;
        foreach (var set in sceneButtons.Values)
            if (set.FindIndex(data => data.BindingID == index) is >= 0 and var place)
                set.RemoveAt(place);
        ObjectPoolHelper.ReturnToPool(bound.Button.Object);
    }

    void DrawMarker(Entity entity, Vector3 position, Quaternion rotation)
    {
        var material = entity == SelectedEntity ? selectedMaterial : defaultMaterial;
        if (drawSceneMesh && sceneMesh is not null && material is not null)
            markers.Add(sceneMesh, material, position + meshOffset, rotation, meshLayer);
    }

    protected override void TurnedOff()
    {
        markers.Begin();
        markers.End();
    }

    // ---- callers' own buttons ----

    public void SetSelectedEntities(IReadOnlyList<SceneEntityData> entries, string key = DefaultKey)
    {
        ClearSelectedEntities(key);
        if (!sceneButtons.TryGetValue(key, out var set))
            sceneButtons[key] = set = [];
        foreach (var data in entries)
        {
            if (buttonBinding.ContainsKey(data.BindingID) || Get() is not { } button)
                continue;
            data.Button = button;
            buttonBinding[data.BindingID] = (button, Entity.Null);
            InitButton(button, data);
            set.Add(data);
        }
    }

    public void ClearSelectedEntities(string key = DefaultKey)
    {
        if (!sceneButtons.TryGetValue(key, out var set))
            return;
        foreach (var data in set)
        {
            if (data.Button is { } button)
                ObjectPoolHelper.ReturnToPool(button.Object);
            buttonBinding.Remove(data.BindingID);
        }
        set.Clear();
    }

    /// <summary>Shows the buttons of the callers' sets. If there are none, <see cref="Draw"/> is turned off.</summary>
    public void DrawOwnSets() => Draw = sceneButtons.Values.Any(set => set.Count > 0);

    public virtual void ClearAll()
    {
        foreach (var key in sceneButtons.Keys.ToArray())
            ClearSelectedEntities(key);
        foreach (var (button, _) in buttonBinding.Values)
            ObjectPoolHelper.ReturnToPool(button.Object);
        buttonBinding.Clear();
        SelectedEntity = Entity.Null;
    }
}

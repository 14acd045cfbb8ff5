namespace Streethaul.Sim.Roads;

/// <summary>
/// Lets lamps in the scene show the states of light handlers, and lets the scene force a handler into a state. Id 0 stands for none.
/// </summary>
public class TrafficLightHybridService : SingletonSceneComponent<TrafficLightHybridService>
{
    readonly Dictionary<int, List<ITrafficLightListener>> lightListeners = [];
    readonly Dictionary<int, LightState> lightStateData = [];
    bool isKelvoSimulation = true;

    public CitySettingsInitializerBase? citySettingsInitializer;

    /// <summary>Whether the service runs even if entities show all lights themselves.</summary>
    public bool isActive;

    /// <summary>Whether the last state of every id is stored, for listeners that are added later.</summary>
    public bool registerLightStates;

    /// <summary>Whether the handlers are stored by their ids, which is needed to force their states.</summary>
    public bool registerLightEntities;

    public override int Order => -10000;

    public bool IsActive => !isKelvoSimulation || isActive;
    public GeneralSettingDataCore? Settings => citySettingsInitializer?.GetSettings<GeneralSettingDataCore>();
    public bool KelvoSimulation => Settings?.KelvoSimulation ?? true;

    EntityWorld World => DefaultWorldHolder.Of(Host);

    protected override void Wake()
    {
        base.Wake();
        isKelvoSimulation = KelvoSimulation;
    }

    protected override void FirstFrame()
    {
        if (Settings is null)
            Log.Error("TrafficLightHybridService. CitySettingsInitializer not assigned.");
        if (!IsActive)
            return;
        World.GetOrCreate<TrafficLightHybridEventSystem>().Initialize(this);
        if (registerLightEntities)
            World.GetOrCreate<TrafficLightHybridDataSystem>().Initialize();
    }

    /// <summary>A listener that is added twice is called twice.</summary>
    public void AddListener(ITrafficLightListener listener, int id)
    {
        if (id == 0 || !IsActive)
            return;
        if (!lightListeners.TryGetValue(id, out var listeners))
            lightListeners[id] = listeners = [];
        listeners.Add(listener);
    }

    public void RemoveListener(ITrafficLightListener listener, int id)
    {
        if (!lightListeners.TryGetValue(id, out var listeners))
            return;
        listeners.Remove(listener);
        if (listeners.Count == 0)
            lightListeners.Remove(id);
    }

    /// <summary>Uninitialized if the state isn't known yet, or if states aren't stored.</summary>
    public LightState GetLightState(int id) => lightStateData.GetValueOrDefault(id, LightState.Uninitialized);

    /// <summary>The handler keeps the state until it is released. Returns false if its id is unknown.</summary>
    public bool ForceLightState(int id, LightState lightState) =>
        World.GetOrCreate<TrafficLightHybridDataSystem>().SetForceState(id, lightState);

    public bool RemoveForceLightState(int id) => World.GetOrCreate<TrafficLightHybridDataSystem>().RemoveForceState(id);

    public void UpdateState(int id, LightState state)
    {
        if (registerLightStates)
            lightStateData[id] = state;
        if (!lightListeners.TryGetValue(id, out var listeners))
            return;
        // A listener may remove itself during the call.
        foreach (var listener in listeners.ToArray())
            listener.UpdateState(state);
    }
}

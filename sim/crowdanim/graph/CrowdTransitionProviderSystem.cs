namespace Streethaul.Sim.CrowdAnim;

/// <summary>Finds the node with which a trigger's sequence begins. Sequences that are baked in later aren't known.</summary>
public sealed class CrowdTransitionProviderSystem : EntitySystem
{
    /// <summary>On an entity that is there once the sequences are known.</summary>
    public struct InitTag;

    readonly Dictionary<int, Entity> transitions = [];

    public IReadOnlyDictionary<int, Entity> Transitions => transitions;

    protected override void OnCreate() => Enabled = false;

    protected override void OnUpdate() { }

    public void Initialize()
    {
        transitions.Clear();
        foreach (var entry in Entities.Query().Present<AnimNodeEntryEntityData>().ToArray())
        {
            var hash = Entities.Read<AnimNodeEntryEntityData>(entry).ActivateTriggerHash;
            if (!transitions.TryAdd(hash, entry))
                Log.Error($"PedestrianBakedTransitionProviderSystem. Duplicate hash {hash} found!");
        }
        Entities.Add<InitTag>(Entities.Create());
    }

    public Entity TryToGetTransitionEntity(int hash) => transitions.GetValueOrDefault(hash);
}

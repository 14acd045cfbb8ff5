namespace Streethaul.Sim.CrowdAnim;

/// <summary>Finds the entry node of a trigger's sequence. Sequences that are baked after the initialization aren't found.</summary>
public sealed class CrowdTransitionProviderSystem : EntitySystem
{
    /// <summary>Exists once the sequences have been collected.</summary>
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

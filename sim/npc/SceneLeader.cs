using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.Npc;

/// <summary>Leads characters that a scene has placed and that don't walk. They stay where their objects are.</summary>
public sealed class SceneLeader : Leader
{
    public static readonly SceneLeader Instance = new();

    protected override bool Moves => false;
    protected override bool Interrupts => true;

    /// <summary>Removes the target. Otherwise the character would do what the nearest node is for, such as sit down.</summary>
    protected override void TakeOver(EntityManager entities, Entity person)
    {
        Switch<HasTargetTag>(entities, person, false);
        Switch<ProcessEnterDefaultNodeTag>(entities, person, false);
    }

    protected override void GiveUp(EntityManager entities, Entity person)
    {
    }
}

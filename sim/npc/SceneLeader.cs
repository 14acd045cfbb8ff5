using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.Npc;

/// <summary>Has the characters whom a scene has placed and doesn't let walk. They stand where their objects are.</summary>
public sealed class SceneLeader : Leader
{
    public static readonly SceneLeader Instance = new();

    protected override bool Moves => false;
    protected override bool Interrupts => true;

    /// <summary>Else he would do what the node is for at which he happens to stand, such as sit down.</summary>
    protected override void TakeOver(EntityManager entities, Entity person)
    {
        Switch<HasTargetTag>(entities, person, false);
        Switch<ProcessEnterDefaultNodeTag>(entities, person, false);
    }

    protected override void GiveUp(EntityManager entities, Entity person)
    {
    }
}

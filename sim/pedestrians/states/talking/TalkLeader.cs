/*
 * Keeps control of a talking pedestrian until his destination changes, and then calls LetGo, where
 * RestLeader calls SendOn.
 */
using Streethaul.Sim.CrowdAnim;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Leads pedestrians who stand and talk.</summary>
public sealed class TalkLeader : Leader
{
    public static readonly TalkLeader Instance = new();

    public override bool AvoidsCars => true;
    public override bool MakesRoom => true;

    protected override void DestinationChanged(EntityManager entities, Entity person) => LetGo(entities, person);

    protected override void GiveUp(EntityManager entities, Entity person)
    {
        // Without TalkComponent the pedestrian matches the query of DisableTalkStateSystem, which
        // then takes his TalkAreaComponent away.
        entities.Remove<TalkComponent>(person);
        AnimatorStateExtension.RemoveCustomAnimator(entities, person, customMovement: true);
        StopDoing(entities, person, ActionState.Talking);
    }
}

/*
 * Stands for the escape as a leader, with one shared instance that AntistuckUtils passes both to
 * take a pedestrian and to let him go.
 */
namespace Streethaul.Sim.Pedestrians;

/// <summary>Leads pedestrians away from a car that touches them.</summary>
public sealed class EscapeLeader : Leader
{
    public static readonly EscapeLeader Instance = new();

    public override bool AvoidsCars => true;
    public override bool MakesRoom => true;
    public override bool Walks => true;

    /// <summary>
    /// Removes the three components that AntistuckUtils.Begin adds.
    /// </summary>
    protected override void GiveUp(EntityManager entities, Entity person)
    {
        entities.Remove<AntistuckActivateTag>(person);
        entities.Remove<AntistuckDestinationComponent>(person);
        entities.Remove<AntistuckDeactivateTag>(person);
    }
}

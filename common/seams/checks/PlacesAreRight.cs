/*
 * Compares the two ends of each reservation: a place names its car, and a car names its place.
 * Check goes over the places first and then over the cars, so a link that is broken on one side
 * only is found from that side. Nothing is stored here between two checks.
 */
using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Common;

/// <summary>A parking place or stop may only be reserved by a car that stands there or drives there.</summary>
sealed class PlacesAreRight : TownCheck
{
    /// <summary>
    /// A car within this distance of its reserved place isn't reported, even if its destination is
    /// another node.
    /// </summary>
    const float Near = 20; // metres

    public override void Check(SeamsTown town, Faults faults)
    {
        foreach (var node in town.Entities.Query().All<TrafficNodeCapacityComponent>().ToArray())
            CheckPlace(town.Entities, faults, node);
        foreach (var car in town.Entities.Query().Present<TrafficNodeLinkedComponent>().ToArray())
            CheckCar(town, faults, car);
    }

    static void CheckPlace(EntityManager entities, Faults faults, Entity node)
    {
        var place = entities.Read<TrafficNodeCapacityComponent>(node);
        if (!place.HasCar)
        {
            // A place without a car has no link to compare, but the node for its pedestrians must
            // not go on attracting people.
            CheckEmptyPlace(entities, faults, node, place.PedestrianNodeEntity);
            return;
        }
        // Existence is tested first, because a removed car can't be named in the report: the node
        // is named instead. A car that still exists is at fault if it has no link, or a link to a
        // different place.
        if (!entities.Exists(place.CarEntity))
            faults.AddIfLasts(1, "a place is reserved by a removed car", node);
        else if (!entities.TryRead(place.CarEntity, out TrafficNodeLinkedComponent link) || link.LinkedPlace != node)
            faults.AddIfLasts(1, "a place is reserved by a car that doesn't use it", place.CarEntity);
    }

    /// <summary>People only go to a parking place for the car that stands there.</summary>
    static void CheckEmptyPlace(EntityManager entities, Faults faults, Entity node, Entity forPeople)
    {
        // Nodes of types other than parking pass, as do places whose pedestrian node has no
        // capacity component.
        if (entities.Read<TrafficNodeSettingsComponent>(node).TrafficNodeType == TrafficNodeType.Parking
            && entities.TryRead(forPeople, out NodeCapacityComponent cars)
            && cars.CurrentCount > 0)
            faults.AddIfLasts(1, "people are sent to a car that has left", node);
    }

    static void CheckCar(SeamsTown town, Faults faults, Entity car)
    {
        var entities = town.Entities;
        var node = entities.Read<TrafficNodeLinkedComponent>(car).LinkedPlace;
        // Without a capacity on the node or a destination on the car there is nothing to compare,
        // so such cars are skipped.
        if (!entities.TryRead(node, out TrafficNodeCapacityComponent place) || !entities.TryRead(car, out TrafficDestinationComponent goal))
            return;
        // If the place names this car, three things must be true together for a fault: the node is
        // neither the car's destination nor its current node, and the car is far away. At 25 m it
        // is reported if this lasts, at 15 m it isn't.
        if (place.CarEntity != car)
            faults.AddIfLasts(1, "a car uses a place that another has reserved", car);
        else if (goal.DestinationNode != node
            && goal.CurrentNode != node
            && Vector3.Distance(entities.Read<LocalToWorld>(node).Position, town.PlaceOf(car)) > Near)
            faults.AddIfLasts(10, "a car keeps a reservation and drives elsewhere", car);
    }
}

/*
 * Checks the link between each person and his scene object, and then how those in view are drawn.
 * A person can be drawn by a SkinRenderer on his scene object or by an enabled MeshInstance in the
 * crowd, and should normally have one of the two. Most conditions must last a while before they
 * are faults, since a person may change from one to the other.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Bench;

/// <summary>Everybody in view is drawn once, and his scene object is his alone and goes with him.</summary>
sealed class PeopleHaveOneBody : TownCheck
{
    /// <summary>
    /// Filled anew in each look, so only people who share a body at the same time are found.
    /// </summary>
    readonly Dictionary<SceneObject, Entity> owners = [];

    public override void Look(SeamsTown town, Faults faults)
    {
        owners.Clear();
        foreach (var person in town.People)
        {
            var body = town.Entities.TryRead(person, out SceneObjectRef shown) ? shown.GetValue() : null;
            if (body is not null)
                LookAtBody(town, faults, person, body);
            if (town.Entities.Has<InViewOfCameraTag>(person) && !town.Entities.Has<CustomRuntimeNpcTag>(person))
                LookAtDrawing(town, faults, person, body);
        }
    }

    void LookAtBody(SeamsTown town, Faults faults, Entity person, SceneObject body)
    {
        // The first person in the list becomes the owner, and the fault goes to each later one
        // with the same body.
        if (!owners.TryAdd(body, person))
            faults.Add("two people share a body", person);
        if (body.IsDestroyed)
        {
            faults.AddIfLasts(0.5f, "somebody's body is destroyed", person);
            // The checks below ask the body for its components and place, which has no use once it
            // is destroyed.
            return;
        }
        if (body.Get<PoolableObjectInfo>() is { inPool: true })
            faults.AddIfLasts(0.5f, "somebody's body lies in the pool", person);
        // A body without this link passes, and only a link to somebody else is wrong.
        if (body.Get<PedestrianEntityRef>() is { } link && link.RelatedEntity != person)
            faults.AddIfLasts(0.5f, "somebody's body belongs to another", person);
        if (!body.IsActiveInHierarchy)
            faults.AddIfLasts(1, "somebody's body is switched off", person);
        // Whoever is down is left out, so his body may be more than a metre from his place.
        if (!town.IsDown(person) && Vector3.Distance(body.Transform.Position, town.PlaceOf(person)) > 1)
            faults.AddIfLasts(1, "somebody's body is elsewhere", person);
    }

    static void LookAtDrawing(SeamsTown town, Faults faults, Entity person, SceneObject? body)
    {
        var entities = town.Entities;
        var isInCrowd = entities.Has<MeshInstance>(person) && entities.IsEnabled<MeshInstance>(person);
        // Somebody without the tag counts as alive, and only a disabled tag means dead.
        var isAlive = !entities.Has<AliveTag>(person) || entities.IsEnabled<AliveTag>(person);
        // A scene object without a SkinRenderer doesn't count as a body here, so its person must
        // be drawn in the crowd.
        var hasBody = body?.Get<SkinRenderer>() is not null;
        if (!entities.IsEnabled<InViewOfCameraTag>(person) || !isAlive)
            return;
        // Somebody lying down must not be in the crowd, but isn't reported for lacking a body. For
        // the others, being drawn both ways is accepted while InitTime isn't 0.
        if (town.IsDown(person))
        {
            if (isInCrowd)
                faults.AddIfLasts(1, "somebody is drawn standing while he lies there", person);
        }
        else if (!hasBody && !isInCrowd)
            faults.AddIfLasts(2, "somebody in view is not drawn", person);
        else if (hasBody && isInCrowd && !(entities.TryRead(person, out HybridGPUSkinData change) && change.InitTime != 0))
            faults.AddIfLasts(1, "somebody is drawn twice", person);
    }
}

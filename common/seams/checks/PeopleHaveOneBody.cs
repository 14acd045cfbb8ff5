/*
 * Tests the link between each person and the scene object that may show them, and whether they are
 * drawn the right number of times. Check goes through the people once: a person's object, if there
 * is one, goes to CheckBody, and people with the view tag who aren't placed characters go on to
 * CheckDrawing, with or without an object. The map of owners is filled during this pass, and its
 * content has no meaning after it.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Common;

/// <summary>
/// Each person in view must be drawn once. If a person has a scene object, it must be in use, be where the person is, and belong to nobody
/// else.
/// </summary>
sealed class PeopleHaveOneBody : TownCheck
{
    /// <summary>
    /// Maps a scene object to the first person found with it in this pass. It must be emptied
    /// before each pass, or people would collide with their own entries from the last one.
    /// </summary>
    readonly Dictionary<SceneObject, Entity> owners = [];

    public override void Check(SeamsTown town, Faults faults)
    {
        owners.Clear();
        foreach (var person in town.People)
        {
            var body = town.Entities.TryRead(person, out SceneObjectRef shown) ? shown.GetValue() : null;
            if (body is not null)
                CheckBody(town, faults, person, body);
            if (town.Entities.Has<InViewOfCameraTag>(person) && !town.Entities.Has<CustomRuntimeNpcTag>(person))
                CheckDrawing(town, faults, person, body);
        }
    }

    void CheckBody(SeamsTown town, Faults faults, Entity person, SceneObject body)
    {
        // The first person stays the owner, so with three people on one object the second and the
        // third are reported.
        if (!owners.TryAdd(body, person))
            faults.Add("two people share a scene object", person);
        if (body.IsDestroyed)
        {
            // Returning here keeps one destroyed object from also being reported as inactive or
            // elsewhere.
            faults.AddIfLasts(0.5f, "a person's scene object is destroyed", person);
            return;
        }
        if (body.Get<PoolableObjectInfo>() is { inPool: true })
            faults.AddIfLasts(0.5f, "a person's scene object is in the pool", person);
        if (body.Get<PedestrianEntityRef>() is { } link && link.RelatedEntity != person)
            faults.AddIfLasts(0.5f, "a person's scene object belongs to another", person);
        if (!body.IsActiveInHierarchy)
            faults.AddIfLasts(1, "a person's scene object is inactive", person);
        // People on the ground are left out, so their object may be more than a metre from the
        // entity's place.
        if (!town.IsDown(person) && Vector3.Distance(body.Transform.Position, town.PlaceOf(person)) > 1)
            faults.AddIfLasts(1, "a person's scene object is elsewhere", person);
    }

    static void CheckDrawing(SeamsTown town, Faults faults, Entity person, SceneObject? body)
    {
        var entities = town.Entities;
        // The crowd counts as drawing a person only if the component is both there and enabled.
        var isInCrowd = entities.Has<MeshInstance>(person) && entities.IsEnabled<MeshInstance>(person);
        var hasBody = body?.Get<SkinRenderer>() is not null;
        if (!entities.IsEnabled<InViewOfCameraTag>(person) || town.IsDead(person))
            return;
        // On the ground only a drawing by the crowd is wrong, and a missing body isn't reported
        // here. For all others, exactly one of the two ways must draw the person. Both together
        // are accepted while HybridGPUSkinData has an InitTime other than 0.
        if (town.IsDown(person))
        {
            if (isInCrowd)
                faults.AddIfLasts(1, "a person on the ground is drawn standing", person);
        }
        else if (!hasBody && !isInCrowd)
            faults.AddIfLasts(2, "a person in view isn't drawn", person);
        else if (hasBody && isInCrowd && !(entities.TryRead(person, out HybridGPUSkinData change) && change.InitTime != 0))
            faults.AddIfLasts(1, "a person is drawn twice", person);
    }
}

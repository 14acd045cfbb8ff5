/*
 * Checks how pedestrians switch between crowd drawing, scene objects and ragdolls, and whether
 * entity, object and body still agree afterwards. A test sets the town's options first, then
 * starts the town, steps the host through game time and compares entity components with scene
 * objects. Tests with falls start through StartOnGround, directly or by way of KnockDown, because
 * the bodies need ground to lie on. Hit only queues damage, so the host must step before its
 * effect can be seen. The town belongs to one test case, since xUnit creates the class anew for
 * each, and Dispose ends it.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Pedestrians of a small town who are drawn as a crowd, as scene objects, or as both in turn.</summary>
public sealed class PeopleAsObjectsTest : IDisposable
{
    const int Seconds = 15;

    /// <summary>
    /// The distances in the tests are chosen around these 60 metres: 30 or 10 metres from the
    /// player is well inside, 90 or 120 well outside.
    /// </summary>
    readonly PeopleTown town = new() { VisibleDistance = 60 };

    static EntityManager Entities => PeopleTown.Entities;

    public void Dispose() => town.Dispose();

    /// <summary>
    /// The two flags give the expected look: isObjectNear for a scene object within 30 metres,
    /// isCrowdFar for a crowd instance beyond 90. HybridLegacy, for example, shows objects near the
    /// player and nothing far away, while PureGPU shows the crowd near him and nothing far away.
    /// </summary>
    [Theory]
    [InlineData(NpcRigType.HybridLegacy, true, false)]
    [InlineData(NpcRigType.PureGPU, false, false)]
    [InlineData(NpcRigType.HybridAndGPU, true, true)]
    [InlineData(NpcRigType.HybridOnRequestAndGPU, false, true)]
    [InlineData(NpcRigType.HybridShapeGPU, false, true)]
    public void Pedestrians_near_the_player_are_drawn_once_and_in_the_right_pose(NpcRigType rig, bool isObjectNear, bool isCrowdFar)
    {
        town.Settings.pedestrianSkinType = NpcSkinType.RigShowOnlyInView;
        town.Settings.pedestrianRigType = rig;
        town.Start();
        var eye = town.Host.ActiveScene!.Create("Eye");
        eye.Transform.Place(new(0, 300, 0), Rotations.Euler(90, 0, 0));
        eye.Add<Camera>();
        var people = Entities.Query().All<PedestrianMovementSettings, AliveTag>();
        var seenNear = 0;
        for (var second = 0; second < Seconds; second++)
        {
            // The player swings along the x axis between about -50 and 50 metres and completes one
            // round in 15 seconds, so pedestrians keep crossing the border of visibility in both
            // directions. The 50 frames of 0.02 seconds below make up the one second between two
            // positions.
            town.Player.Transform.Position = new(50 * MathF.Sin(second / (float)Seconds * MathF.Tau), 0, 0);
            for (var frame = 0; frame < 50; frame++)
                town.Host.Step(0.02f);
            foreach (var person in people.ToArray())
            {
                var distance = Vector3.Distance(Entities.Read<LocalTransform>(person).Position, town.Player.Transform.Position);
                // People at these distances may be about to change their look, because the player moves up to 20 metres between two checks.
                if (distance is > 30 and < 90)
                    continue;
                // A pedestrian who leaves the view right after he got a scene object keeps it until he is in view again.
                if (Entities.TryRead(person, out HybridGPUSkinData change) && change.InitTime != 0)
                    continue;
                // The look is null in three cases: the entity has no SceneObjectRef, the reference
                // holds no object, or the object has no SkinRenderer. All three count as "not
                // drawn by an object".
                var look = Entities.TryRead(person, out SceneObjectRef o) ? o.GetValue()?.Get<SkinRenderer>() : null;
                // MeshInstance can be present but disabled, so both checks are needed to tell
                // whether the crowd draws this person.
                var isCrowd = Entities.Has<MeshInstance>(person) && Entities.IsEnabled<MeshInstance>(person);
                var isNear = distance < 30;
                Assert.Equal(isNear && isObjectNear, look is not null);
                // HybridShapeGPU needs the exception although its isCrowdFar is true: it draws the
                // crowd near the player, but far away it shows neither crowd nor object.
                Assert.Equal(isNear ? !isObjectNear : isCrowdFar && rig != NpcRigType.HybridShapeGPU, isCrowd);
                if (isCrowd)
                    Assert.True(Entities.Read<ShaderAnimSpeed>(person).Value > 0, "A pedestrian moves without moving the legs.");
                // While the event tag is enabled the movement state has only just changed, and the
                // animator may not have followed, so comparing the two would fail by chance.
                if (look is null || Entities.IsEnabled<MovementStateChangedEventTag>(person))
                    continue;
                seenNear++;
                Assert.InRange(Vector3.Distance(look.Transform.Position, Entities.Read<LocalTransform>(person).Position), 0, 0.2f);
                // The animator states are named like the MovementState values, and the hash of the
                // name links the two. Renaming either side alone breaks this check.
                Assert.Equal(
                    NameHash.Of(Entities.Read<StateComponent>(person).MovementState.ToString()),
                    look.Get<Animator>()!.GetCurrentState(0).Hash);
            }
        }
        // For rigs without objects near the player the counter stays at 0, so both sides are
        // false. For the others, more than 30 checks must have taken place, or the loop could pass
        // without having compared any pose.
        Assert.Equal(isObjectNear, seenNear > 30);
        Assert.Equal([], town.Host.LogLines.Errors);
    }

    /// <param name="isAtDoor">If true, the nearest node is the door of a house. The character used to go in and stay there.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_character_that_a_scene_has_placed_walks_among_pedestrians_on_request(bool isAtDoor)
    {
        town.Settings.pedestrianSkinType = NpcSkinType.RigShowOnlyInView;
        town.Settings.pedestrianRigType = NpcRigType.PureGPU;
        // Like the settings, this must be set before the town starts.
        town.HasCustomNpcs = true;
        town.Start();
        var npc = town.Host.ActiveScene!.Create(PersonObjects.Of(0)).Add<RuntimeCustomNpc>();
        npc.Transform.Position = new(20, 0, 5);
        town.Host.StepFor(1);
        // Until ActivateNpc is called, the character stays exactly where the scene put him.
        Assert.Equal(new(20, 0, 5), npc.Transform.Position);
        // Write returns a reference into the component, so the assignment changes the node itself.
        // It comes before ActivateNpc, so that the character meets the door when he sets out.
        if (isAtDoor)
            Entities.Write<NodeSettingsComponent>(NodeHashMapSystem.GetClosestNode(new(20, 0, 5), out _, iterateAllOnFail: true)).NodeType =
                PedestrianNodeType.House;

        npc.ActivateNpc();
        town.Host.StepFor(8);
        var place = npc.Transform.Position;
        // This is the straight distance after 8 seconds. At least 3 metres show that he has set
        // out and not stayed at the nearest node, and at most 20 that he walked and did not jump.
        Assert.InRange(Vector3.Distance(place, new(20, 0, 5)), 3, 20);

        npc.DeactivateNpc();
        // He gets one second to come to a halt. Only after that is his place recorded and compared
        // exactly.
        town.Host.StepFor(1);
        place = npc.Transform.Position;
        town.Host.StepFor(2);
        Assert.Equal(place, npc.Transform.Position);
        Assert.Equal([], town.Host.LogLines.Errors);
    }

    [Fact]
    public void A_game_can_take_over_a_pedestrian_and_give_him_back()
    {
        town.Settings.pedestrianSkinType = NpcSkinType.RigShowAlways;
        town.Settings.pedestrianRigType = NpcRigType.HybridLegacy;
        town.Start();
        town.Host.StepFor(2);
        // RigShowAlways together with HybridLegacy gives pedestrians scene objects, and those
        // carry the PedestrianInteractable that the game uses to take someone over.
        var person = town.Host.FindAll<PedestrianInteractable>().First();
        var entity = person.Get<PedestrianEntityRef>()!.RelatedEntity;
        Assert.True(person.Activate());
        // A second call returns false, because he is already taken over.
        Assert.False(person.Activate());
        // The game moves the object, not the entity. The two equal places below show that the
        // simulation neither pulls him back nor leaves the entity behind.
        person.Transform.Position += new Vector3(0, 0, 0.5f);
        var place = person.Transform.Position;
        town.Host.StepFor(3);
        Assert.Equal(place, person.Transform.Position);
        Assert.Equal(place, Entities.Read<LocalTransform>(entity).Position);

        Assert.True(person.Deactivate());
        town.Host.StepFor(5);
        // After he is given back he must walk again from where the game left him: 2 to 12 metres
        // in 5 seconds.
        Assert.InRange(Vector3.Distance(place, person.Transform.Position), 2, 12);

        // The game can also take over all pedestrians at once.
        Entity[] all = [.. town.Host.FindAll<PedestrianInteractable>().Select(one => one.Get<PedestrianEntityRef>()!.RelatedEntity)];
        PedestrianInteractUtils.RemoveFromSimulation(all);
        // The removal gets a moment to take effect before the places are recorded. Otherwise a
        // last step of walking would spoil the exact comparison.
        town.Host.StepFor(0.1f);
        var places = GetPlaces();
        town.Host.StepFor(3);
        Assert.Equal(places, GetPlaces());
        PedestrianInteractUtils.RestoreToSimulation(all);
        town.Host.StepFor(5);
        // some wait to cross a road
        Assert.InRange(GetPlaces().Zip(places).Count(pair => Vector3.Distance(pair.First, pair.Second) > 2), all.Length * 0.8f, all.Length);
        Assert.Equal([], town.Host.LogLines.Errors);

        // The places follow the order of the array, which stays the same, so Zip pairs each person
        // with his own earlier place.
        Vector3[] GetPlaces() => [.. all.Select(one => Entities.Read<LocalTransform>(one).Position)];
    }

    [Fact]
    public void A_game_can_move_a_pedestrian_whom_it_took_over_before_he_had_a_scene_object()
    {
        // With this rig a visible pedestrian is drawn by the crowd and has no scene object until
        // one is requested. Taking him over is such a request.
        town.Settings.pedestrianRigType = NpcRigType.HybridOnRequestAndGPU;
        StartOnGround(out _);
        town.Host.StepFor(1);
        var person = Entities.Query().All<PedestrianMovementSettings, InViewOfCameraTag>().ToArray()[0];
        Assert.Null(ObjectOf(person));
        Assert.True(PedestrianInteractUtils.RemoveFromSimulation(person));
        // The object does not exist right after the call but appears in a later step, so the test
        // waits for it before it moves him.
        town.Host.StepUntil(() => ObjectOf(person) is not null);
        var body = ObjectOf(person)!.Transform;
        body.Position += new Vector3(0, 0, 3);
        var place = body.Position;
        town.Host.StepFor(1);
        Assert.Equal(place, body.Position);
        // The entity takes over the place of the object, although the object came after the
        // takeover.
        Assert.Equal(place, Entities.Read<LocalTransform>(person).Position);
    }

    /// <summary>
    /// Returns null if the component holds no object, which is the normal state for somebody drawn
    /// by the crowd.
    /// </summary>
    static SceneObject? ObjectOf(Entity person) => Entities.Read<SceneObjectRef>(person).GetValue();

    [Fact]
    public void A_game_keeps_a_pedestrian_who_is_out_of_view_and_loses_one_who_falls()
    {
        town.Settings.pedestrianRigType = NpcRigType.HybridAndGPU;
        StartOnGround(out var spawner);
        town.Host.StepFor(1);
        // He is close to the origin, so moving the player to x = 150 leaves him at least 120
        // metres behind, which is twice the visible distance.
        var person = town.Host.FindAll<PedestrianInteractable>().First(one => one.Transform.Position.Length() < 30);
        var entity = person.Get<PedestrianEntityRef>()!.RelatedEntity;
        Assert.True(person.Activate());
        town.Player.Transform.Position = new(150, 0, 0);
        town.Host.StepFor(2);
        Assert.False(Entities.IsEnabled<InViewOfCameraTag>(entity));
        town.Player.Transform.Position = Vector3.Zero;
        town.Host.StepFor(1);
        // The same component still answers after the trip out of view, which shows that his object
        // was kept although HybridAndGPU would normally swap it for a crowd instance.
        Assert.True(person.Deactivate());

        Assert.True(person.Activate());
        // One point of damage out of 100 health does not kill. The damage type from the ragdoll
        // settings makes him fall for a while.
        Hit(entity, damage: 1, Entities.Singleton<RagdollConfigReference>().Config.DamageTypeIndex);
        town.Host.StepFor(1);
        Assert.NotNull(spawner.GetRagdoll(entity));
        // The fall ends the takeover, so there is nothing left to give back.
        Assert.False(person.Deactivate());
        town.Host.StepFor(14);
        // The interactable is read again through the entity, because the object he has after
        // getting up need not be the one he had before. Activate succeeds, so the earlier takeover
        // has left no trace.
        var body = Entities.Read<SceneObjectRef>(entity).GetValue()!.Get<PedestrianInteractable>()!;
        Assert.True(body.Activate());
        Assert.Equal([], town.Host.LogLines.Errors);
    }

    /// <summary>The city must not remove the scene object, nor keep the entity without it.</summary>
    [Fact]
    public void A_placed_character_has_one_entity_while_active_and_gets_up_after_a_fall()
    {
        town.HasCustomNpcs = true;
        StartOnGround(out _);
        // The character has no ragdoll.
        var npc = town.Host.ActiveScene!.Create(PersonObjects.Of(0)).Add<RuntimeCustomNpc>();
        npc.Transform.Position = new(20, 0, 5);
        town.Host.StepFor(0.1f);
        // Switching the object off must remove its entity and switching it on must create exactly
        // one. Three rounds would reveal entities that pile up.
        for (var i = 0; i < 3; i++)
        {
            npc.Object.SetActive(false);
            town.Host.StepFor(0.1f);
            Assert.Empty(Characters());
            npc.Object.SetActive(true);
            town.Host.StepFor(0.1f);
            Assert.Single(Characters());
            Assert.Null(npc.Get<SkinRenderer>()!.Tint); // otherwise each entity would give him other clothes
        }
        // A character who set out with a new entity used to jump to the scene's origin.
        npc.Object.SetActive(false);
        town.Host.StepFor(0.1f);
        npc.Object.SetActive(true);
        npc.ActivateNpc();
        // A single frame is enough to see a jump, and too short to walk more than 0.2 metres.
        town.Host.Step(PeopleWorld.FrameTime);
        Assert.InRange(Vector3.Distance(npc.Transform.Position, new(20, 0, 5)), 0, 0.2f);
        // Clearing the city's pedestrians must spare the placed object. The entity is looked up
        // only afterwards, because one from before the clearing might no longer be valid.
        town.Host.EntityWorld!.GetOrCreate<PedestrianCleanerSystem>().Clear();
        town.Host.StepFor(0.5f);
        Assert.False(npc.Object.IsDestroyed);
        var entity = Assert.Single(Characters());

        npc.ActivateNpc();
        Hit(entity, damage: 1, Entities.Singleton<RagdollConfigReference>().Config.DamageTypeIndex);
        town.Host.StepFor(1);
        Assert.True(Entities.IsEnabled<TemporaryRagdollTag>(entity));
        town.Host.StepFor(9);
        Assert.False(Entities.IsEnabled<TemporaryRagdollTag>(entity));
        // Once he is up, object and entity must be in one place again, with at most 0.2 metres
        // between them.
        Assert.InRange(Vector3.Distance(npc.Transform.Position, Entities.Read<LocalTransform>(entity).Position), 0, 0.2f);
        Assert.Equal([], town.Host.LogLines.Errors);

        Entity[] Characters() => Entities.Query().Present<CustomRuntimeNpcTag>().ToArray();
    }

    [Fact]
    public void Bodies_that_are_left_in_the_scene_lie_still()
    {
        var person = KnockDown(out var spawner);
        // The spawner exists only once the town has started, so its finish type is set here,
        // before the deadly hit that makes it matter.
        spawner.finishType = PedestrianRagdollSpawner.FinishType.DisablePhysics;
        town.Host.StepFor(1);
        var body = spawner.GetRagdoll(person)!;
        // The damage of 1000 exceeds the 100 health, so this second hit kills him on the ground.
        Hit(person, damage: 1000, type: -1);
        town.Host.StepFor(15);
        Assert.False(Entities.Exists(person));
        // The top of the ground is at height 0. Hips between 0 and 0.5 metres mean that the body
        // neither sank through it nor stayed propped up.
        Assert.InRange(body.HipsTransform!.Position.Y, 0, 0.5f);
    }

    [Theory]
    [InlineData(NpcRigType.HybridLegacy, true)]
    [InlineData(NpcRigType.HybridLegacy, false)] // without a ragdoll, nobody is drawn for a while
    [InlineData(NpcRigType.HybridShapeGPU, true)]
    public void A_pedestrian_who_was_knocked_down_gets_up_as_a_scene_object_again(NpcRigType rig, bool hasBody)
    {
        // With no ragdolls available the spawner can't give him a body, and he must still get
        // through the fall.
        town.Ragdolls = hasBody ? 1 : 0;
        town.Settings.pedestrianRigType = rig;
        var person = KnockDown(out var spawner);
        town.Host.StepFor(0.5f);
        Assert.Equal(hasBody, spawner.GetRagdoll(person) is not null);
        // While he is down the scene object is gone in either case, so he can't be seen standing
        // next to his own body.
        Assert.Null(Entities.Read<SceneObjectRef>(person).GetValue());

        town.Host.StepFor(15);
        Assert.Null(spawner.GetRagdoll(person));
        // The reference must hold an object again, and the body must have been returned, before
        // his place is compared.
        var seen = Entities.Read<SceneObjectRef>(person).GetValue()!;
        Assert.InRange(Vector3.Distance(seen.Transform.Position, Entities.Read<LocalTransform>(person).Position), 0, 0.2f);
        Assert.Equal([], town.Host.LogLines.Errors);
    }

    [Theory]
    [InlineData(NpcRigType.PureGPU)]
    [InlineData(NpcRigType.HybridLegacy)]
    [InlineData(NpcRigType.HybridAndGPU)]
    public void People_with_the_same_look_wear_other_colours_and_each_keeps_his_own_when_he_falls(NpcRigType rig)
    {
        town.Settings.pedestrianRigType = rig;
        StartOnGround(out var spawner);
        town.Host.StepFor(1);
        // The order matters: the ragdoll comes first, then the scene object, and the crowd
        // instance only if there is neither. So the colour is read from whatever shows the person
        // at that moment, and the same function works before, during and after the fall.
        Color? Clothes(Entity person) =>
            spawner.GetRagdoll(person) is { } fallen ? fallen.Get<SkinRenderer>()!.Tint
            : Entities.TryRead(person, out SceneObjectRef o) && o.GetValue()?.Get<SkinRenderer>() is { } look ? look.Tint
            : Entities.Read<MeshInstance>(person).Tint;

        var people = Entities.Query().All<PedestrianMovementSettings, HasSkinTag, InViewOfCameraTag>().ToArray()
            .Where(person => Clothes(person) is not null).ToArray();
        // Skip(i + 1) yields each pair once and nobody paired with himself: three people give the
        // pairs 0-1, 0-2 and 1-2.
        var sameLook = people
            .SelectMany((one, i) => people.Skip(i + 1).Select(other => (one, other)))
            .Where(pair => LookOf(pair.one) == LookOf(pair.other)).ToList();
        // Colours are picked from a limited choice, so some pairs may match. Up to a third is
        // accepted: of 10 pairs with the same look, 3 may wear the same colour.
        Assert.InRange(sameLook.Count(pair => Clothes(pair.one) == Clothes(pair.other)), 0, sameLook.Count / 3);

        var person = people[0];
        var worn = Clothes(person);
        Hit(person, damage: 1, Entities.Singleton<RagdollConfigReference>().Config.DamageTypeIndex);
        town.Host.StepFor(0.5f);
        Assert.NotNull(spawner.GetRagdoll(person));
        Assert.Equal(worn, Clothes(person));
        town.Host.StepFor(15);
        Assert.Null(spawner.GetRagdoll(person));
        Assert.Equal(worn, Clothes(person));

        static int LookOf(Entity person) => Entities.Read<PedestrianCommonSettings>(person).SkinIndex;
    }

    /// <summary>The fall used to begin in the resting pose, with straight arms and legs.</summary>
    [Theory]
    [InlineData(NpcRigType.HybridLegacy)]
    [InlineData(NpcRigType.HybridAndGPU)]
    public void A_pedestrian_who_is_shown_by_a_scene_object_falls_from_the_pose_that_it_had(NpcRigType rig)
    {
        town.Settings.pedestrianRigType = rig;
        StartOnGround(out var spawner);
        town.Host.StepFor(2);
        // Somebody who walks is picked because his pose clearly differs from the resting pose.
        var person = Entities.Query().All<InViewOfCameraTag, HybridLegacySkinTag, HasSkinTag>().ToArray()
            .First(static one => Entities.Read<StateComponent>(one).MovementState == MovementState.Walking);
        // The state is read before the hit, because the object and its animator don't outlast the
        // fall.
        var before = Entities.Read<AnimatorRef>(person).Value!.GetCurrentState(0);
        Hit(person, damage: 1, Entities.Singleton<RagdollConfigReference>().Config.DamageTypeIndex);
        town.Host.StepUntil(() => spawner.GetRagdoll(person) is not null);
        var after = spawner.GetRagdoll(person)!.CurrentAnimator!.GetCurrentState(0);
        Assert.Equal(before.Hash, after.Hash);
        // The ragdoll must continue the same animation at nearly the same point. Up to a fifth of
        // a cycle may pass in the steps until it appears.
        Assert.InRange(after.NormalizedTime - before.NormalizedTime, 0, 0.2f);
    }

    /// <summary>Before the second hit, the world's origin moves while the pedestrian lies on the ground.</summary>
    [Fact]
    public void A_pedestrian_who_is_hit_again_while_he_gets_up_falls_again_and_gets_up_later()
    {
        town.Settings.pedestrianRigType = NpcRigType.HybridLegacy;
        var person = KnockDown(out var spawner);
        town.Host.StepFor(1.5f);
        var body = spawner.GetRagdoll(person)!;
        var place = Entities.Read<LocalTransform>(person).Position;
        // Moving the origin must carry along the body on the ground, and the entity with it. The
        // entity is then found about 15 metres further along z, with half a metre of tolerance for
        // the movement of the body.
        spawner.ShiftPosition(new(0, 0, 15));
        town.Host.StepFor(0.1f);
        Assert.InRange(Entities.Read<LocalTransform>(person).Position.Z - place.Z, 14.5f, 15.5f);

        town.Host.StepUntil(() => body.IsGettingUp);
        // These 0.3 seconds put the hit in the middle of getting up, neither at its start nor
        // after its end.
        town.Host.StepFor(0.3f);
        Hit(person, damage: 1, Entities.Singleton<RagdollConfigReference>().Config.DamageTypeIndex);
        town.Host.StepFor(1);
        // The fall continues with the body he already has. A second ragdoll for the same person
        // would leave the first one lying around.
        Assert.Same(body, spawner.GetRagdoll(person));
        Assert.False(body.IsGettingUp);
        Assert.InRange(body.HipsTransform!.Position.Y, 0, 0.5f);

        town.Host.StepFor(12);
        Assert.Null(spawner.GetRagdoll(person));
        // The tag for custom movement must be off again, or he would not return to normal walking.
        Assert.False(Entities.IsEnabled<CustomMovementTag>(person));
        Assert.Equal([], town.Host.LogLines.Errors);
    }

    /// <summary>The player arrives or leaves while the pedestrian lies on the ground.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_pedestrian_who_was_knocked_down_is_drawn_once_from_near_and_far(bool comes)
    {
        town.Settings.pedestrianRigType = NpcRigType.HybridAndGPU;
        // If the player comes, the victim is picked out of view, and if he leaves, in view. The
        // fall thus begins on the other side of the visible distance from where it ends.
        var person = KnockDown(out var spawner, isNear: !comes);
        town.Host.StepFor(1);
        // The player is placed 10 or 120 metres beside the victim, on either side of the visible
        // 60 metres. Setting Y to 0 keeps him at ground level whatever the height of the victim.
        town.Player.Transform.Position =
            Entities.Read<LocalTransform>(person).Position with { Y = 0 } + new Vector3(comes ? 10 : 120, 0, 0);
        town.Host.StepFor(3);
        Assert.NotNull(spawner.GetRagdoll(person));
        // While the ragdoll shows him there must be no object and no enabled crowd instance, even
        // though the player has already crossed the border.
        Assert.Equal((0, false), Looks());

        town.Host.StepFor(12);
        Assert.Null(spawner.GetRagdoll(person));
        Assert.Equal(comes ? (1, false) : (0, true), Looks());
        Assert.Equal([], town.Host.LogLines.Errors);

        (int Objects, bool IsInCrowd) Looks() =>
            (town.Host.FindAll<PedestrianEntityRef>().Count(o => o.RelatedEntity == person), Entities.IsEnabled<MeshInstance>(person));
    }

    /// <summary>The cause of death is not a car, since cars can't hurt people who lie on the ground.</summary>
    [Fact]
    public void The_body_of_a_pedestrian_who_dies_on_the_ground_stays_for_a_while()
    {
        var person = KnockDown(out var spawner);
        town.Host.StepFor(1);
        var body = spawner.GetRagdoll(person)!;
        Hit(person, damage: 1000, type: -1);
        town.Host.StepFor(3);
        // The entity is gone after 3 seconds, but the body outlives it and is put away within the
        // next 6.
        Assert.False(Entities.Exists(person));
        Assert.True(body.Object.IsActiveInHierarchy);
        town.Host.StepFor(6);
        Assert.False(body.Object.IsActiveInHierarchy);
        Assert.Equal([], town.Host.LogLines.Errors);
    }

    [Fact]
    public void A_pedestrian_who_dies_while_his_rendering_changes_is_not_left_standing()
    {
        town.Settings.pedestrianRigType = NpcRigType.HybridAndGPU;
        StartOnGround(out var spawner);
        // At 60 metres from his old place the player leaves some people behind and approaches
        // others, so changes of look begin.
        town.Player.Transform.Position = new(60, 0, 0);
        var people = Entities.Query().All<HybridGPUSkinData, HasSkinTag>();
        Entity[] changing;
        // A change of look lasts only briefly, so the test advances frame by frame and stops as
        // soon as it catches somebody in the middle of one.
        do
        {
            town.Host.Step(0.02f);
            changing = [.. people.ToArray().Where(static one => Entities.Read<HybridGPUSkinData>(one).InitTime != 0)];
        } while (changing.Length == 0);
        Hit(changing[0], damage: 1000, type: -1);
        town.Host.StepFor(0.5f);
        Assert.NotNull(spawner.GetRagdoll(changing[0]));
        // An object that was created for the unfinished change must not remain next to the
        // ragdoll.
        Assert.DoesNotContain(town.Host.FindAll<PedestrianEntityRef>(), o => o.RelatedEntity == changing[0]);
    }

    /// <summary>His new look used to sit there for good.</summary>
    [Fact]
    public void A_pedestrian_who_leaves_the_view_while_he_gets_up_stands()
    {
        town.Settings.pedestrianRigType = NpcRigType.HybridAndGPU;
        StartOnGround(out _);
        var person = town.Host.FindAll<PedestrianEntityRef>().First().RelatedEntity;
        // The custom state keeps normal walking from replacing the sitting pose that is requested
        // next.
        AnimatorStateExtension.AddCustomAnimatorState(Entities, person, customMovement: true);
        Entities.Write<AnimationStateComponent>(person).NewAnimationState = AnimationState.SittingIdle;
        town.Host.StepFor(1);
        Assert.Equal(AnimationState.SittingIdle, Entities.Read<AnimationStateComponent>(person).AnimationState);

        // The request to stand up is still pending when the unload job runs, as no frame passes in
        // between. The job is called directly, which hits this moment without having to move the
        // player at the right time.
        Entities.Write<AnimationStateComponent>(person).NewAnimationState = AnimationState.SitToStand;
        var commands = new EntityCommandBuffer(Entities);
        HybridGPUUnloadJob.Execute(Entities, commands, person);
        // The job only records its changes in the buffer. They reach the entity with the playback.
        commands.Playback();
        town.Host.StepFor(1);
        Assert.Equal(AnimationState.Idle, Entities.Read<AnimationStateComponent>(person).AnimationState);
    }

    /// <summary>
    /// Starts the town and queues a harmless hit for the first person who is in view, or out of
    /// view if isNear is false. Rig type and number of ragdolls must be set before the call. He is
    /// still standing when the method returns and falls once the caller steps the host.
    /// </summary>
    Entity KnockDown(out PedestrianRagdollSpawner spawner, bool isNear = true)
    {
        StartOnGround(out spawner);
        var person = Entities.Query()
            .All<PedestrianMovementSettings, HasSkinTag>().ToArray()
            .First(one => Entities.IsEnabled<InViewOfCameraTag>(one) == isNear);
        Hit(person, damage: 1, Entities.Singleton<RagdollConfigReference>().Config.DamageTypeIndex);
        return person;
    }

    /// <summary>
    /// Overwrites skin type and health, so callers set only the other options beforehand. The
    /// spawner can be found only after the town has started and run for a second.
    /// </summary>
    void StartOnGround(out PedestrianRagdollSpawner spawner)
    {
        town.Settings.pedestrianSkinType = NpcSkinType.RigShowAlways;
        town.Settings.health = 100;
        town.Start();
        town.Host.ActiveScene!.Create("Ground").Add<BoxCollider>(c =>
        {
            // The box is 2 metres thick with its centre at -1, so its top lies at height 0, where
            // the pedestrians walk. It reaches 200 metres from the origin to each side.
            c.Size = new(400, 2, 400);
            c.Center = new(0, -1, 0);
        });
        town.Host.StepFor(1);
        spawner = town.Host.FindAll<PedestrianRagdollSpawner>().Single();
    }

    /// <summary>
    /// Writes the hit to the queue of the damage system, which handles it in a later step. The push
    /// goes along the x axis.
    /// </summary>
    void Hit(Entity person, int damage, int type) =>
        town.Host.EntityWorld!.GetOrCreate<EntityDamageEventConsumerSystem>().CreateConsumerWriter()
            .Add(new DamageHitData
            {
                DamagedEntity = person,
                Damage = damage,
                HitDirection = Vector3.UnitX,
                ForceMultiplier = 1,
                DamageType = type
            });
}

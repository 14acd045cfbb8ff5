/*
 * Builds, as data, a single state machine for a person who walks, falls, sits in a car, handles a
 * gun and flinches. No code here runs per frame: other code writes the parameters named by the
 * constants, and the conditions on them choose the states. The layers go from the movement of the
 * body up to the flinching of the trunk. Transitions find their target by the state's name within
 * the same layer, so renaming a state means changing those strings too.
 */
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

using static AnimatorCondition;

/// <summary>
/// The animator controller of people with guns. Blended steps move the legs. Each arm has a layer of its own, because a revolver needs only
/// the right one. Both layers have the same states. The top layer shows hits.
/// </summary>
static class ArmedAnimatorController
{
    /// <summary>
    /// Names that come from another class's key follow that class if it changes. The plain
    /// literals, such as yInput, have to be kept equal by hand to any string that sets them.
    /// </summary>
    public const string
        Ahead = "yInput",
        Aside = "xInput",
        Speed = "SpeedMultiplier",
        StartFalling = "StartFalling",
        Falling = "Falling",
        Aiming = NpcBehaviourBase.SHOOT_ANIMATOR_AIMING_KEY,
        Shooting = NpcBehaviourBase.SHOOT_ANIMATOR_SHOOTING_KEY,
        Weapon = NpcBehaviourBase.WEAPON_ID_KEY,
        Reloading = NpcBehaviourBase.WEAPON_REALODING_KEY,
        Armed = NpcWeaponHolder.HANDS_IN_POSE_KEY,
        Shown = NpcInCar.SHOW_KEY,
        HitFront = NpcHitReactionBehaviour.HitFrontDirectionKey,
        HitSide = NpcHitReactionBehaviour.HitSideDirectionKey,
        HitType = NpcHitReactionBehaviour.HitReactionTypeKey,
        Hit = NpcHitReactionBehaviour.HitKey;

    /// <summary>
    /// These sets have to stay above Controller. Static initializers run in the order of the text,
    /// so further down they would still be null when Controller passes them to its layers.
    /// </summary>
    static readonly HashSet<string>
        rightArm = [nameof(PersonBone.RightUpperArm), nameof(PersonBone.RightForearm), nameof(PersonBone.RightHand)],
        leftArm = [nameof(PersonBone.LeftUpperArm), nameof(PersonBone.LeftForearm), nameof(PersonBone.LeftHand)],
        trunk = [nameof(PersonBone.Spine), nameof(PersonBone.Chest), nameof(PersonBone.Neck), nameof(PersonBone.Head)];

    /// <summary>
    /// Weapon starts at -1, which is below 0.5, so the left arm counts as free until a weapon's
    /// number is set. Speed starts at 1, so steps play at their normal rate if nobody sets it.
    /// </summary>
    public static AnimatorController Controller { get; } = new(
        [
            new(Ahead, AnimatorParameterType.Float),
            new(Aside, AnimatorParameterType.Float),
            new(Speed, AnimatorParameterType.Float, 1),
            new(StartFalling, AnimatorParameterType.Trigger),
            new(Falling, AnimatorParameterType.Bool),
            new(Aiming, AnimatorParameterType.Bool),
            new(Shooting, AnimatorParameterType.Bool),
            new(Weapon, AnimatorParameterType.Float, -1),
            new(Reloading, AnimatorParameterType.Bool),
            new(Armed, AnimatorParameterType.Bool),
            new(Shown, AnimatorParameterType.Bool),
            new(HitFront, AnimatorParameterType.Float),
            new(HitSide, AnimatorParameterType.Float),
            new(HitType, AnimatorParameterType.Int),
            new(Hit, AnimatorParameterType.Trigger),
        ],
        [
            Moving(),
            InCar(),
            Arm("RightArm", rightArm, On(Armed), Off(Armed)),
            Arm("LeftArm", leftArm, Above(Weapon, 0.5f), Below(Weapon, 0.5f)),
            Flinching()
        ]);

    /// <summary>
    /// StartFalling plays to its end and only then looks at Falling: if it is still on, the falling
    /// clip follows, otherwise the person lands at once. A short drop thus skips the Falling state.
    /// </summary>
    static AnimatorLayer Moving() => new(
        "Moving",
        new AnimatorState("Moving", new AnimatorMotion(Aside, Ahead, ArmedSteps.Places) { Ease = 0.08f }) { Speed = Speed },
        new AnimatorState("StartFalling", new AnimatorMotion("StartFalling") { Loops = false })
        { Transitions = [new("Falling", On(Falling)) { ExitTime = 1 }, new("Landing", Off(Falling)) { ExitTime = 1 }] },
        new AnimatorState("Falling", new AnimatorMotion("Falling")) { Transitions = [new("Landing", Off(Falling)) { Fade = 0.1f }] },
        new AnimatorState("Landing", new AnimatorMotion("Landing") { Loops = false })
        {
            // This has no condition, so landing always leads back to the steps.
            Transitions = [new("Moving") { ExitTime = FallingClips.BalancedShare, Fade = 0.35f }]
        })
    {
        // Holds in every state of this layer, so a new fall also cuts a landing short.
        FromAny = [new("StartFalling", On(StartFalling)) { Fade = 0.1f }],
    };

    /// <summary>The layer for sitting in a car. For people outside of cars it has no weight.</summary>
    static AnimatorLayer InCar() => new(
        "InCar",
        new AnimatorState("SitInCar", new AnimatorMotion("SitInCar")) { Transitions = [new("RiseInCar", On(Shown)) { Fade = 0.05f }] },
        new AnimatorState("RiseInCar", new AnimatorMotion("RiseInCar") { Loops = false })
        {
            // Without a condition, the rise is completed even if Shown goes off meanwhile.
            Transitions = [new("LeanOut") { ExitTime = 1 }]
        },
        new AnimatorState("LeanOut", new AnimatorMotion("LeanOut")))
    {
        // Shown alone therefore makes nothing visible: whoever seats the person also has to raise
        // this weight.
        Weight = 0,
    };

    /// <summary>
    /// The layer of one arm. A shot begins with the clip for its recoil, because an event in this clip fires the gun. The next shot may
    /// begin before the arm is quite back.
    /// </summary>
    static AnimatorLayer Arm(string name, IReadOnlySet<string> bones, AnimatorCondition isNeeded, AnimatorCondition isFree) => new(
        name,
        new AnimatorState("Free") { Transitions = [new("Carry", isNeeded), new("Reload", On(Reloading), On(Armed))] },
        new AnimatorState("Carry", Guns(GunClips.Carry))
        {
            Transitions =
            [
                new("Reload", On(Reloading)),
                new("Kick", On(Shooting)) { Fade = 0.06f },
                new("Aim", On(Aiming)) { Fade = 0.15f }
            ]
        },
        new AnimatorState("Aim", Guns(GunClips.Aim))
        {
            Transitions = [new("Reload", On(Reloading)), new("Kick", On(Shooting)) { Fade = 0 }, new("Carry", Off(Aiming)) { Fade = 0.35f }]
        },
        new AnimatorState("Kick", Guns(GunClips.Kick)) { Transitions = [new("Recover", Off(Shooting)) { Fade = 0 }] },
        new AnimatorState("Recover", Guns(GunClips.Recover))
        {
            Transitions =
            [
                new("Kick", On(Shooting)) { Fade = 0 },
                new("Reload", On(Reloading)) { ExitTime = 0.5f },
                new("Aim") { ExitTime = 1 }
            ]
        },
        new AnimatorState("Reload", Guns(GunClips.Reload)) { Transitions = [new("Aim", Off(Reloading)) { Fade = 0.1f }] })
    {
        // Conditions within one entry must all hold; the two entries are alternatives. With Weapon
        // below 0.5, the left arm is free, yet it joins in a reload. Without Off(Reloading), the
        // first entry would pull it straight back to Free. When Armed goes off, the second entry
        // ends even a reload.
        Bones = bones,
        KeepsDirection = true,
        FromAny = [new("Free", isFree, Off(Reloading)), new("Free", Off(Armed))],
    };

    /// <summary>
    /// Places each gun's clip at that gun's number, so one state serves both guns, and a further
    /// gun needs a pair here. Kick is left for Recover only when Shooting goes off, so holding
    /// Shooting on doesn't repeat the recoil.
    /// </summary>
    static AnimatorMotion Guns(string movement) => new(Weapon,
        (GunClips.NameOf(movement, WeaponType.Revolver), WeaponAnimatorID.GetID(WeaponType.Revolver)),
        (GunClips.NameOf(movement, WeaponType.TommyGun), WeaponAnimatorID.GetID(WeaponType.TommyGun)))
    { Loops = false };

    /// <summary>The layer that shows hits. It has two equal states, so that a second hit restarts the movement.</summary>
    static AnimatorLayer Flinching()
    {
        // Three quick hits go from Calm to Flinch, to Flinch again, and back to Flinch. Each of
        // the two has to name the other.
        return new AnimatorLayer(
            "Flinching",
            new AnimatorState("Calm") { Transitions = [new("Flinch", On(Hit)) { Fade = 0.04f }] },
            Flinch("Flinch", "Flinch again"),
            Flinch("Flinch again", "Flinch"))
        { Bones = trunk, KeepsDirection = true };

        // HitSide and HitFront choose the direction, so they have to be set by the time Hit is.
        // Without another hit, the state fades to Calm after 70% of the clip.
        static AnimatorState Flinch(string name, string other) =>
            new(name, new AnimatorMotion(HitSide, HitFront, FlinchClips.Places) { Loops = false })
            { Transitions = [new(other, On(Hit)) { Fade = 0.04f }, new("Calm") { ExitTime = 0.7f }] };
    }
}

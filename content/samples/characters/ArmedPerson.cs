using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>
/// People with guns as scene objects. <see cref="Body"/> is what all of them
/// have; the roles add who leads them, and what keeps their health.
/// </summary>
static class ArmedPerson
{
    const float Radius = 0.28f, Height = 1.78f; // m

    static readonly Dictionary<NpcId, Figure> figures = Enum.GetValues<NpcId>().ToDictionary(who => who, MakeFigure);

    public static Figure Figure(NpcId who) => figures[who];

    /// <summary>
    /// Walks, shoots, flinches and falls. The player's character listens to his input; anybody else neither walks nor aims by himself.
    /// </summary>
    /// <param name="more">Adds to it, before it wakes.</param>
    public static Template Walking(NpcId who, bool isPlayer, Action<SceneObject>? more = null) => new(who.ToString(), o =>
    {
        Body(o, who, NpcLocationType.Outside);
        AddController(o);
        if (isPlayer)
        {
            o.Add<PlayerNpcInputBehaviour>();
            o.Add<PlayerActor>();
        }
        else
            o.Add<EnemyNpcInputBehaviour>();
        o.Add<NpcBehaviour>(b =>
        {
            b.id = who;
            b.locationType = NpcLocationType.Outside;
        });
        o.Add<NpcMotionBehaviour>();
        o.Add<NpcHealthBehaviour>(h => h.maxHp = isPlayer ? StartingHealth.Player : StartingHealth.Of(who));
        more?.Invoke(o);
    });

    /// <summary>Hides in a car, and comes to its window to shoot: his place is on the sill.</summary>
    public static Template Seated(NpcId who, Action<SceneObject>? more = null) => new($"{who} in car", o =>
    {
        Body(o, who, NpcLocationType.InCar);
        o.Add<NpcInCarAnimator>();
        o.Add<NpcInCar>(n =>
        {
            n.id = who;
            n.locationType = NpcLocationType.InCar;
        });
        o.Add<NpcCarHealthBehaviour>();
        more?.Invoke(o);
    });

    /// <summary>
    /// Bones that can fall, an animator, and a hand for weapons. Whoever adds it also
    /// adds a <see cref="NpcBehaviourBase"/> and an <see cref="IHealth"/>.
    /// </summary>
    public static void Body(SceneObject o, NpcId who, NpcLocationType place)
    {
        o.Layer = Layers.People;
        var figure = figures[who];
        var bones = BoneObjects.Add(o, figure.Skeleton);
        var hand = o.Scene.Create("Weapon", bones[(int)PersonBone.RightHand].Object).Transform;
        hand.LocalPosition = new(0, -GunArms.FistReach, 0);
        hand.LocalRotation = Quaternion.Inverse(PostureSolver.Fist);
        o.Add<SkinRenderer>(r => r.Show(figure, bones));
        o.Add<Animator>(a =>
        {
            a.Control(ArmedController.Controller, figure, bones);
            a.ResetsWhenInactive = true;
        });
        o.Add<SmoothTurn>();
        o.Add<NpcWeaponHolder>(h =>
        {
            h.weaponAnchor = hand;
            h.factionType = who == NpcId.PoliceMan ? FactionType.City : FactionType.Player;
        });
        if (place == NpcLocationType.InCar)
            return;
        PersonLimbs.Add(bones, ArmedLooks.Of(who).Build);
        o.Add<RagdollBase>();
        o.Add<NpcHitReactionBehaviour>();
    }

    public static void SetShape(CapsuleCollider c)
    {
        c.Radius = Radius;
        c.Height = Height;
        c.Center = new(0, Height / 2, 0);
    }

    /// <summary>Before the ragdoll, which switches it off when he falls.</summary>
    static void AddController(SceneObject o)
    {
        o.Add<CapsuleCollider>(SetShape);
        o.Add<Body>(b => b.IsKinematic = true);
        o.Add<CharacterController>();
    }

    static Figure MakeFigure(NpcId who)
    {
        var build = ArmedLooks.Of(who).Build;
        return new Figure(who.ToString(), ArmedLooks.Build(who), build.Skeleton, ArmedClips.Of(build));
    }
}

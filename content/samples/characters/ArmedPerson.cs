using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>
/// Creates people with guns as scene objects. All of them have the parts that <see cref="Body"/> adds. Each role adds its own behaviour and
/// health.
/// </summary>
static class ArmedPerson
{
    const float Radius = 0.28f, Height = 1.78f; // metres

    static readonly Dictionary<NpcId, Figure> figures = Enum.GetValues<NpcId>().ToDictionary(who => who, MakeFigure);

    public static Figure Figure(NpcId character) => figures[character];

    /// <summary>
    /// Returns a template of a person who can walk, shoot and fall. The player controls his own character. All others get an input that is
    /// always zero, so they only stand there.
    /// </summary>
    /// <param name="more">Adds components before the person starts.</param>
    public static Template Walking(NpcId character, bool isPlayer, Action<SceneObject>? more = null) => new(character.ToString(), o =>
    {
        Body(o, character, NpcLocationType.Outside);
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
            b.id = character;
            b.locationType = NpcLocationType.Outside;
        });
        o.Add<NpcMotionBehaviour>();
        o.Add<NpcHealthBehaviour>(h => h.maxHp = isPlayer ? StartingHealth.Player : StartingHealth.Of(character));
        more?.Invoke(o);
    });

    /// <summary>
    /// Returns a template of a person who sits in a car, and comes to its window to shoot. The person's origin is on the window sill.
    /// </summary>
    public static Template Seated(NpcId character, Action<SceneObject>? more = null) => new($"{character} in car", o =>
    {
        Body(o, character, NpcLocationType.InCar);
        o.Add<NpcInCarAnimator>();
        o.Add<NpcInCar>(n =>
        {
            n.id = character;
            n.locationType = NpcLocationType.InCar;
        });
        o.Add<NpcCarHealthBehaviour>();
        more?.Invoke(o);
    });

    /// <summary>
    /// Adds bones, an animator and a hand for weapons, and a ragdoll unless the person sits in a car. The caller also has to add a <see
    /// cref="NpcBehaviourBase"/> and an <see cref="IHealth"/>.
    /// </summary>
    public static void Body(SceneObject o, NpcId character, NpcLocationType place)
    {
        o.Layer = Layers.People;
        var figure = figures[character];
        var bones = BoneObjects.Add(o, figure.Skeleton);
        var hand = o.Scene.Create("Weapon", bones[(int)PersonBone.RightHand].Object).Transform;
        hand.LocalPosition = new(0, -GunArms.FistReach, 0);
        hand.LocalRotation = Quaternion.Inverse(PostureSolver.Fist);
        o.Add<SkinRenderer>(r => r.Show(figure, bones));
        o.Add<Animator>(a =>
        {
            a.Control(ArmedAnimatorController.Controller, figure, bones);
            a.ResetsWhenInactive = true;
        });
        o.Add<SmoothTurn>();
        o.Add<NpcWeaponHolder>(h =>
        {
            h.weaponAnchor = hand;
            h.factionType = character == NpcId.PoliceMan ? FactionType.City : FactionType.Player;
        });
        if (place == NpcLocationType.InCar)
            return;
        PersonLimbs.Add(bones, ArmedLooks.Of(character).Build);
        o.Add<RagdollBase>();
        o.Add<NpcHitReactionBehaviour>();
    }

    public static void SetShape(CapsuleCollider c)
    {
        c.Radius = Radius;
        c.Height = Height;
        c.Center = new(0, Height / 2, 0);
    }

    /// <summary>Adds the parts with which a person walks.</summary>
    static void AddController(SceneObject o)
    {
        o.Add<CapsuleCollider>(SetShape);
        o.Add<Body>(b => b.IsKinematic = true);
        o.Add<CharacterController>();
    }

    static Figure MakeFigure(NpcId character)
    {
        var build = ArmedLooks.Of(character).Build;
        return new Figure(character.ToString(), ArmedLooks.Build(character), build.Skeleton, ArmedClips.Of(build));
    }
}

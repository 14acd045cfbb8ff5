using Streethaul.Sim.Npc;
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>People with guns whose entities walk for them: the scene objects that show them, and the bodies of their entities.</summary>
static class ArmedEntities
{
    /// <summary>Kilograms: so light that he knocks nothing over when he runs against it.</summary>
    const float Mass = 0.5f;

    /// <summary>Metres that he sinks into a wall when he runs against it.</summary>
    const float Yield = 0.08f;

    /// <summary>So high above his soles does somebody feel for the ground. Twice as high, and he would never stand.</summary>
    const float CasterHeight = 0.05f;

    /// <summary>Also what he may get onto: where he finds no ground, he can't walk away.</summary>
    static readonly int ground = Layers.Mask(Layers.Ground, Layers.Default, Layers.Props, Layers.Traffic);

    /// <summary>Metres that he falls while he gets ready to land.</summary>
    const float LandingHeight = 3.4f;

    public static Template Player { get; } = Shown(NpcId.Gangster, NpcEntityShapeType.Player, static o =>
    {
        o.Add<PlayerActor>();
        o.Add<NpcBehaviourEntity>(b => b.npcType = NpcEntityShapeType.Player);
    });

    public static Template Mate { get; } = Shown(
        NpcId.Gangster,
        NpcEntityShapeType.Mob,
        static o => o.Add<NpcBehaviourEntity>(b => b.npcType = NpcEntityShapeType.Mob));

    public static Template Officer { get; } = Shown(
        NpcId.PoliceMan,
        NpcEntityShapeType.Police,
        static o => o.Add<EnemyNpcBehaviourEntity>(b =>
        {
            b.id = NpcId.PoliceMan;
            b.npcType = NpcEntityShapeType.Police;
        }));

    /// <summary>Has the entities of all three baked with the scene.</summary>
    public static void Author(SceneObject authored)
    {
        authored.Add<NpcGroundConfigAuthoring>(g => g.stopFallingDistance = LandingHeight);
        authored.Add<PlayerNpcEntityTemplateAuthoring>(t =>
            t.physicsShapeTemplate = Shape(NpcEntityShapeType.Player, static o => o.Add<PlayerNpcAuthoring>()));
        authored.Add<PlayerMobNpcEntityTemplateAuthoring>(t =>
            t.physicsShapeTemplate = Shape(NpcEntityShapeType.Mob, static o => o.Add<PlayerMobNpcAuthoring>()));
        authored.Add<PoliceNpcEntityTemplateAuthoring>(t =>
            t.physicsShapeTemplate = Shape(NpcEntityShapeType.Police, static o =>
            {
                o.Add<PoliceEntityNpcAuthoring>();
                Sights.CanCatch(o);
            }));
    }

    static Template Shown(NpcId who, NpcEntityShapeType type, Action<SceneObject> addRole) => new(type.ToString(), o =>
    {
        ArmedPerson.Body(o, who, NpcLocationType.Outside);
        addRole(o);
        o.Add<NpcEntityHealthBehaviour>();
    });

    static Template Shape(NpcEntityShapeType type, Action<SceneObject> addRole) => new($"{type} body", o =>
    {
        o.Layer = Layers.People;
        o.Add<CapsuleCollider>(c =>
        {
            ArmedPerson.SetShape(c);
            c.Radius += Yield;
        });
        // He would hang on every wall that he walks against, and fall asleep there.
        o.Add<Body>(b =>
        {
            b.Mass = Mass;
            b.Friction = 0;
            b.CanSleep = false;
        });
        o.Add<PathAgentAuthoring>();
        var feet = o.Scene.Create("Feet", o);
        feet.Transform.LocalPosition = new(0, CasterHeight, 0);
        var caster = feet.Add<GroundCasterAuthoring>();
        o.Add<NpcPhysicsShapeAuthoring>(s =>
        {
            s.groundCastLayer = ground;
            s.groundCasterPoint = caster;
        });
        addRole(o);
    });
}

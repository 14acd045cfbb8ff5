using Streethaul.Sim.Npc;
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>
/// Templates of armed people who are moved as entities: the scene objects that show them, and the physics bodies of their entities.
/// </summary>
static class ArmedEntities
{
    /// <summary>Mass in kilograms. It is so small that a running person knocks nothing over.</summary>
    const float Mass = 0.5f;

    /// <summary>
    /// Metres by which a person who runs against a wall sinks into it. The collider is larger by as much, so that the wall doesn't hide the
    /// person.
    /// </summary>
    const float WallDepth = 0.08f;

    /// <summary>
    /// Height in metres above the soles from which the distance to the ground is measured. It has to be less than 0.1 m, because only a
    /// person with a shorter distance counts as standing.
    /// </summary>
    const float CasterHeight = 0.05f;

    /// <summary>
    /// Layers on which a person can stand. They include cars and props, because a person who finds no ground can't walk away.
    /// </summary>
    static readonly int ground = Layers.Mask(Layers.Ground, Layers.Default, Layers.Props, Layers.Traffic);

    /// <summary>Height in metres above the ground at which a falling person gets ready to land.</summary>
    const float LandingHeight = 3.4f;

    public static Template Player { get; } =
        Shown<NpcBehaviourEntity>(NpcId.Gangster, NpcEntityShapeType.Player, static o => o.Add<PlayerActor>());

    public static Template SquadMember { get; } = Shown<NpcBehaviourEntity>(NpcId.Gangster, NpcEntityShapeType.Mob);
    public static Template Officer { get; } = Shown<EnemyNpcBehaviourEntity>(NpcId.PoliceMan, NpcEntityShapeType.Police);

    /// <summary>Adds the templates of all three kinds, so that they are baked with the scene.</summary>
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
                Crosshairs.AllowLockOn(o);
            }));
    }

    static Template Shown<T>(NpcId character, NpcEntityShapeType type, Action<SceneObject>? more = null)
        where T : NpcBehaviourEntity, new() =>
        new(type.ToString(), o =>
        {
            ArmedPerson.Body(o, character, NpcLocationType.Outside);
            more?.Invoke(o);
            o.Add<T>(b =>
            {
                b.id = character;
                b.npcType = type;
                b.locationType = NpcLocationType.Outside;
            });
            o.Add<NpcEntityHealthBehaviour>();
        });

    static Template Shape(NpcEntityShapeType type, Action<SceneObject> addRole) => new($"{type} body", o =>
    {
        o.Layer = Layers.People;
        o.Add<CapsuleCollider>(c =>
        {
            ArmedPerson.SetShape(c);
            c.Radius += WallDepth;
        });
        // With friction, a person would stick to every wall. A sleeping body wouldn't start to move again.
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

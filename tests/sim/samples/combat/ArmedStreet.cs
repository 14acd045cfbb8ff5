/*
 * Sets up a flat square in which entities move the characters, with just the services and systems
 * that fights on foot need. It is built in two stages: Fill creates the scene, bakes the authored
 * settings into entities and prepares the factories, and Start then adds the navigation mesh, the
 * crosshair and the systems. Tests add characters, steer them with Order and Aim, and let time
 * pass with Run. Orders are written into the entities, so they act in the steps that follow.
 */
using System.Numerics;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Sound;

namespace Streethaul.Tests.Sim;

/// <summary>An empty square with armed characters, each moved by an entity.</summary>
sealed class ArmedStreet : IDisposable
{
    const float Size = 60;

    /// <summary>An officer's model with the health of an ordinary pedestrian.</summary>
    static readonly Template passerBy = new("Passer-by", static o =>
    {
        ArmedEntities.Officer.Fill(o);
        // The officer's health has to be gone before the other kind is added, so that the
        // character doesn't end up with two. Hence DestroyNow.
        o.Get<NpcEntityHealthBehaviour>()!.DestroyNow();
        o.Add<PedestrianEntityHealthBehaviour>();
    });

    PlayerNpcFactory players = null!;
    PlayerMobNpcFactory mates = null!;
    PoliceNpcFactory officers = null!;

    /// <summary>
    /// Neither loads nor starts anything. Who brings his own host has to call Fill while the scene
    /// loads and Start afterwards.
    /// </summary>
    public ArmedStreet(Host host) => Host = host;

    /// <param name="build">Adds obstacles to the square.</param>
    public ArmedStreet(Action<Scene>? build = null) : this(new Host { Random = new Random(4), IsRepeatable = true })
    {
        Host.Load("Street", scene =>
        {
            // Obstacles come first, so they are already in the scene when the square is filled.
            build?.Invoke(scene);
            Fill(scene);
        });
        Start();
    }

    public Host Host { get; }
    public EntityManager Entities => DefaultWorldHolder.Of(Host).Entities;

    public void Dispose() => Host.Dispose();

    public NpcBehaviourEntity AddPlayer(Vector3 place) => Add(players, place);
    public NpcBehaviourEntity AddMate(Vector3 place, int index) => Add(mates, place, index);
    public EnemyNpcBehaviourEntity AddOfficer(Vector3 place) => (EnemyNpcBehaviourEntity)Add(officers, place);
    /// <summary>
    /// Comes from the officers' factory, which Fill has given a second template under this name.
    /// </summary>
    public NpcBehaviourEntity AddPasserBy(Vector3 place) => Add(officers, place, who: passerBy.Name);

    /// <summary>
    /// Replaces the whole input, so an order without aim also ends the shooting, and one with a
    /// zero direction makes him stop.
    /// </summary>
    public void Order(NpcBehaviourEntity npc, Vector2 direction, Vector3 aim = default) =>
        Entities.Write<InputComponent>(npc.RelatedEntity) =
            new InputComponent { MovingInput = direction, ShootDirection = aim, ShootInput = aim };

    /// <summary>Moves the crosshair.</summary>
    public void Aim(Vector3 place) => Entities.Write<LocalTransform>(Entities.Query().All<CrossHairComponent>().Single()).Position = place;

    public void Run(float seconds, float frame = 1 / 60f, Action? each = null)
    {
        // Steps until the time is used up, so the last frame may reach beyond it. The action runs
        // after each step and sees its result.
        for (float time = 0; time < seconds; time += frame)
        {
            Host.Step(frame);
            each?.Invoke();
        }
    }

    public static void AddBlock(Scene scene, Vector3 center, Vector3 size, Quaternion? turn = null)
    {
        var block = scene.Create("Block");
        // The layer marks the block as ground for the characters, whether it serves as the floor
        // or as an obstacle.
        block.Layer = Layers.Ground;
        block.Transform.Place(center, turn ?? Quaternion.Identity);
        block.Add<BoxCollider>(b => b.Size = size);
    }

    static NpcBehaviourEntity Add(NpcHybridEntityFactoryBase factory, Vector3 place, int index = -1, string who = "")
    {
        // Initialize has to follow Get, because a character from the pool may still carry the
        // state of its last use. Only mates have an index; the others get -1.
        var npc = factory.Get(who, place, Quaternion.Identity)!.Get<NpcBehaviourEntity>()!;
        npc.Initialize(place, index);
        return npc;
    }

    public void Fill(Scene scene)
    {
        // Two metres thick and centred one metre down, so that its top is at height 0.
        AddBlock(scene, new(0, -1, 0), new(Size, 2, Size));
        var worlds = scene.Create("World").Add<EntityWorldService>();
        scene.Create("Pools").Add<PoolManager>();
        var authored = scene.Create("EntitySubScene");
        ArmedEntities.Author(authored);
        authored.Add<NavAgentConfigAuthoring>();
        authored.Add<NpcCommonConfigAuthoring>(c => c.npcCommonSettingsConfig = new NpcCommonSettingsConfig());
        authored.Add<BulletEntityTemplateAuthoring>(b => b.bulletEntityTemplateContainer = new BulletEntityTemplateContainer
        {
            BulletEntityDataDictionary = { [BulletType.Default] = new Template("Bullet", static o => o.Add<BulletEntityAuthoring>(b =>
            {
                // At this speed a bullet covers 20 × 2 = 40 m in its lifetime, less than the 60 m
                // of the square.
                b.flySpeed = 20;
                b.lifeTime = 2;
            })) },
        });
        using (var baking = new SceneBaking(typeof(InitGroup).Assembly, typeof(NpcEntityFactory).Assembly))
        {
            baking.Bake(authored);
            // The baked entities live in a world of their own, so they are copied before the using
            // block ends and disposes of it.
            Entities.CopyFrom(baking.Finish());
        }
        // The authored objects were needed only for the baking. From here on their entities stand
        // for them.
        authored.Destroy();

        scene.Create("Aim").Add<CrossHairCreator>(c => c.crossHairTemplate = new Template("Crosshair", static _ => { }));
        var factories = scene.Create("Factories");
        var entityFactory = factories.Add<NpcEntityFactory>();
        var bullets = factories.Add<BulletEntityFactory>();
        var weapons = Guns.AddWeaponFactory(factories);
        // Builds each factory the same way: the template is registered while the component is
        // added, then Construct passes in the services that all three share.
        T Make<T>(Template who) where T : NpcHybridEntityFactoryBase, new()
        {
            var factory = factories.Add<T>(f => f.npcTemplates[""] = who);
            factory.Construct(worlds, entityFactory, weapons, bullets, new DummySoundPlayer());
            return factory;
        }
        players = Make<PlayerNpcFactory>(ArmedEntities.Player);
        mates = Make<PlayerMobNpcFactory>(ArmedEntities.SquadMember);
        officers = Make<PoliceNpcFactory>(ArmedEntities.Officer);
        // The second template lets the same factory make ordinary pedestrians, chosen by name in
        // AddPasserBy.
        officers.npcTemplates[passerBy.Name] = passerBy;
    }

    /// <summary>Call it once the scene is loaded.</summary>
    public void Start()
    {
        // The walkable outline is the full square, from -30 to 30 in both directions. Obstacles
        // are not cut out of it here.
        NavigationMesh.Of(Host).Add(WalkableOutline.Rectangle(new(-Size / 2), new(Size / 2)));
        // The factories and the crosshair creator are found in the loaded scene, which is why
        // Start can't run earlier.
        Host.FindAll<NpcEntityFactory>().Single().Initialize();
        Host.FindAll<BulletEntityFactory>().Single().Initialize();
        Host.FindAll<CrossHairCreator>().Single().Create();
        CreateSystems();
    }

    void CreateSystems()
    {
        // A short name for the long call, so that the list below reads as a plain list of systems:
        // first path finding, then pools, bullets and damage, then the characters' targets,
        // movement and animation. A test that relies on the work of another system has to have it
        // created too.
        void Create<TSystem>() where TSystem : EntitySystem =>
            DefaultWorldHolder.Of(Host).CreateAndAddSystemUnmanaged<TSystem>();

        Create<PathDestinationSystem>();
        Create<PathSystem>();
        Create<PathMeshQuerySystem>();
        Create<PathPlanSystem>();
        Create<UpdateNavAgentTargetSystem>();
        Create<NavAgentCleanStateSystem1>();
        Create<NavAgentCleanStateSystem2>();
        Create<NavAgentNavigationSystem>();

        Create<PoolEntitySystem>();
        Create<PoolHybridEntitySystem>();
        Create<NpcHashMapSystem>();
        Create<BulletMovementSystem>();
        Create<BulletLifeTimeSystem>();
        Create<NpcBulletCollisionSystem>();
        Create<EntityDamageEventConsumerSystem>();
        Create<HealthWithRagdollSystem>();
        Create<NpcRagdollSystem>();
        Create<NpcProcessHitReactionSystem>();

        Create<PlayerMobTargetSystem>();
        Create<NpcAnimatorGroundSystem>();
        Create<NpcControllerSystem>();
        Create<NpcGroundStateSystem>();
        Create<NpcCustomTargetHandlerSystem>();
        Create<NpcFreezeVerticalRotationSystem>();
        Create<NpcAnimatorMovementSystem>();
        Create<NpcResetCustomTargetSystem>();
        Create<NpcInitializeCustomTargetSystem>();
        Create<NpcInputSystem>();
        Create<EnemyNpcTargetSystem>();
        Create<NpcRaycastGroundSystem>();
    }
}

using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Npc;

/// <summary>
/// Files everybody who walks by the ground cell on which he stands, once a frame, so that others find the people near a point.
/// </summary>
[CreatedOnRequest]
[RunsIn<HashMapGroup>]
public sealed class NpcHashMapSystem : EntitySystem
{
    public struct NpcHashEntityComponent
    {
        public Entity Entity;
        public Vector3 Position;

        /// <summary>Where he looks, and walks if he does.</summary>
        public Vector3 Forward;
        public FactionType FactionType;
        public float ColliderRadius;

        /// <summary>Cars stop for him.</summary>
        public bool IsObstacle;

        /// <summary>Something other than his own walking moves him, such as a bench on which he sits down.</summary>
        public bool HasCustomMovement;
        public FallStage Fall;
    }

    /// <summary>How somebody gets on who has been knocked down.</summary>
    public enum FallStage : byte
    {
        IsUp,

        /// <summary>He will be on his feet again in a moment if he has room for it.</summary>
        GetsUp,

        /// <summary>Something keeps him on the ground, such as a car that stands over him.</summary>
        IsHeldDown,
    }

    /// <summary>Seconds after which somebody should have got up.</summary>
    const float LongestToGetUp = 2;

    /// <summary>On one entity of the world. Look a place up by <see cref="KeyOf"/>.</summary>
    public struct Singleton
    {
        public MultiMap<int, NpcHashEntityComponent> NpcMultiHashMap;
    }

    readonly MultiMap<int, NpcHashEntityComponent> npcMultiHashMap = new();
    Query npcs = null!;
    bool isInitialized;

    /// <summary>Height doesn't count: people on a bridge lie in the cell of those below them.</summary>
    public static int KeyOf(Vector3 position) => HashMapHelper.GetHashMapPosition(position with { Y = 0 });

    protected override void OnCreate()
    {
        npcs = Entities.Query().All<NpcTypeComponent, LocalTransform>();
        RunsOnlyWith<NpcCommonConfigReference>();
    }

    protected override void OnStartRunning()
    {
        if (isInitialized)
            return;
        isInitialized = true;
        Entities.Add(Entities.Create(), new Singleton { NpcMultiHashMap = npcMultiHashMap });
    }

    protected override void OnUpdate()
    {
        npcMultiHashMap.Clear();
        npcs.RunParallel(new FillHashMapJob(npcMultiHashMap, ObstacleActionStates(), (float)World.Time.ElapsedTime));
        npcMultiHashMap.Build();
    }

    /// <summary>Without traffic nobody is in a car's way.</summary>
    ActionState ObstacleActionStates() => Entities.HasSingleton<TrafficNpcObstacleConfigReference>()
        ? Entities.Singleton<TrafficNpcObstacleConfigReference>().Config.ObstacleActionStates
        : ActionState.Default;

    readonly struct FillHashMapJob(MultiMap<int, NpcHashEntityComponent> map, ActionState obstacles, float now) : IChunkJob
    {
        public void Execute(Chunk chunk)
        {
            var types = chunk.Read<NpcTypeComponent>();
            var transforms = chunk.Read<LocalTransform>();
            var states = chunk.Read<StateComponent>();
            var hasCustomMovement = chunk.Enabled<CustomMovementTag>();
            // Somebody whom a car touches is led away from it, and needs time for that.
            bool isFreed = chunk.Has<AntistuckDestinationComponent>();
            var colliders = chunk.Read<CircleColliderComponent>();
            var factions = chunk.Read<FactionTypeComponent>();
            var isDown = chunk.Enabled<TemporaryRagdollTag>();
            var falls = chunk.Read<RagdollComponent>();
            foreach (int i in chunk)
                map.Add(KeyOf(transforms[i].Position), new NpcHashEntityComponent
                {
                    Entity = chunk.Entities[i],
                    Position = transforms[i].Position,
                    Forward = transforms[i].Forward,
                    FactionType = factions.IsEmpty ? FactionType.All : factions[i].Value,
                    ColliderRadius = colliders.IsEmpty ? 0 : colliders[i].Radius,
                    IsObstacle = types[i].Type is NpcType.Player or NpcType.Npc
                        || !states.IsEmpty
                            && (isFreed || !hasCustomMovement[i])
                            && ((states[i].ActionState | states[i].AdditiveStateFlags) & obstacles) != 0,
                    HasCustomMovement = hasCustomMovement[i],
                    Fall = isDown[i] ? StageOf(falls[i]) : FallStage.IsUp,
                });
        }

        FallStage StageOf(in RagdollComponent fall) =>
            fall.RagdolState == RagdollState.WaitingForGettingUp || now < fall.RecoveryTime + LongestToGetUp
                ? FallStage.GetsUp
                : FallStage.IsHeldDown;
    }
}

using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Npc;

/// <summary>Sorts all pedestrians and characters into ground cells, once a frame, to find those near a place.</summary>
[CreatedOnRequest]
[RunsIn<HashMapGroup>]
public sealed class NpcHashMapSystem : EntitySystem
{
    public struct NpcHashEntityComponent
    {
        public Entity Entity;
        public Vector3 Position;

        /// <summary>The direction in which the pedestrian faces and walks.</summary>
        public Vector3 Forward;
        public FactionType FactionType;
        public float ColliderRadius;

        /// <summary>Whether cars stop for the pedestrian, as they always do for one who is led by the game or the scene.</summary>
        public bool IsObstacle;

        /// <summary>False for a pedestrian who stands for a moment because he doesn't get on.</summary>
        public bool Walks;
        public FallStage Fall;
    }

    /// <summary>How far a pedestrian who was knocked down has recovered.</summary>
    public enum FallStage : byte
    {
        IsUp,

        /// <summary>The pedestrian lies on the ground or gets up, and will soon be up if he has room.</summary>
        GetsUp,

        /// <summary>Something keeps the pedestrian on the ground, such as a car above him.</summary>
        IsHeldDown,
    }

    /// <summary>Seconds after <see cref="RagdollComponent.RecoveryTime"/> in which a pedestrian who has room gets up.</summary>
    const float LongestToGetUp = 2;

    /// <summary>Gives access to the map. Exists once in the world. <see cref="KeyOf"/> returns the key of a place.</summary>
    public struct Singleton
    {
        public MultiMap<int, NpcHashEntityComponent> NpcMultiHashMap;
    }

    readonly MultiMap<int, NpcHashEntityComponent> npcMultiHashMap = new();
    Query npcs = null!;
    bool isInitialized;

    /// <summary>Height is ignored: pedestrians on a bridge are in the same cell as those below it.</summary>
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
        npcMultiHashMap.Refill(npcs, new FillHashMapJob(npcMultiHashMap, ObstacleActionStates(), (float)World.Time.ElapsedTime));
    }

    /// <summary>Without traffic, pedestrians are no obstacles.</summary>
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
            var movers = new Movers(chunk);
            var progress = chunk.Read<WalkProgress>();
            var isLedByGame = chunk.Has<CustomLocomotionTag>();
            var isLedByScene = chunk.Enabled<CustomRuntimeNpcTag>();
            var colliders = chunk.Read<CircleColliderComponent>();
            var factions = chunk.Read<FactionTypeComponent>();
            var isDown = chunk.Enabled<TemporaryRagdollTag>();
            var falls = chunk.Read<RagdollComponent>();
            foreach (var i in chunk)
            {
                var isLed = isLedByGame || isLedByScene[i] || types[i].Type is NpcType.Player or NpcType.Npc;
                var isInState = !states.IsEmpty && ((states[i].ActionState | states[i].AdditiveStateFlags) & obstacles) != 0;
                map.Add(KeyOf(transforms[i].Position), new NpcHashEntityComponent
                {
                    Entity = chunk.Entities[i],
                    Position = transforms[i].Position,
                    Forward = transforms[i].Forward,
                    FactionType = factions.IsEmpty ? FactionType.All : factions[i].Value,
                    ColliderRadius = colliders.IsEmpty ? 0 : colliders[i].Radius,
                    IsObstacle = isLed || isInState && movers.AvoidsCars(i),
                    Walks = !states.IsEmpty
                        && states[i].MovementState is MovementState.Walking or MovementState.Running
                        && movers.Walks(i)
                        && (progress.IsEmpty || !progress[i].Stands),
                    Fall = isDown[i] ? StageOf(falls[i]) : FallStage.IsUp,
                });
            }
        }

        FallStage StageOf(in RagdollComponent fall) =>
            fall.RagdolState == RagdollState.WaitingForGettingUp || now < fall.RecoveryTime + LongestToGetUp
                ? FallStage.GetsUp
                : FallStage.IsHeldDown;
    }
}

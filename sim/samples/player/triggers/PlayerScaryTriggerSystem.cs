using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.Samples;

/// <summary>Frightens pedestrians near an armed player. Shots frighten them from a greater distance.</summary>
[CreatedOnRequest]
[RunsIn<BeginSimulationGroup>]
public sealed class PlayerScaryTriggerSystem : EntitySystem
{
    const float SHOOTING_TRIGGER_LIFE_TIME = 2; // seconds for which pedestrians are frightened after the last shot
    const float SHOOTING_TRIGGER_SQ_DISTANCE = 12 * 12, SCARY_WEAPON_TRIGGER_SQ_DISTANCE = 5 * 5; // square metres

    Query inputQuery = null!;
    PlayerSession playerSession = null!;
    Entity triggerEntity;
    bool triggerLocked;
    double triggerUnlockTime;
    bool shootingTriggerActivated;

    /// <summary>Raised once, by the player's first shot.</summary>
    public event Action OnStartShooting = static () => { };

    public void Initialize(PlayerSession playerSession)
    {
        this.playerSession = playerSession;
        Enabled = true;
    }

    protected override void OnCreate()
    {
        RunsOnlyWith(inputQuery = Entities.Query().All<InputComponent, LocalTransform, PlayerTag>());
        Enabled = false;
    }

    protected override void OnStopRunning() => DestroyTrigger();

    protected override void OnUpdate()
    {
        if (inputQuery.Count != 1)
            return;
        var now = World.Time.ElapsedTime;
        if (triggerLocked && now >= triggerUnlockTime)
            triggerLocked = false;
        var player = inputQuery.Single();
        var position = Entities.Read<LocalTransform>(player).Position;
        var session = playerSession.CurrentSessionData;
        var isArmed = session.CurrentSelectedPlayer is { CurrentSelectedWeapon: not WeaponType.Default };
        if (isArmed && !Entities.Read<InputComponent>(player).ShootDirection.IsZero())
        {
            Frighten(position, SHOOTING_TRIGGER_SQ_DISTANCE);
            triggerLocked = true;
            triggerUnlockTime = now + SHOOTING_TRIGGER_LIFE_TIME;
            if (shootingTriggerActivated)
                return;
            shootingTriggerActivated = true;
            OnStartShooting();
        }
        else if (triggerLocked)
            return;
        else if (session.WeaponIsHided)
            DestroyTrigger();
        else
            Frighten(position, SCARY_WEAPON_TRIGGER_SQ_DISTANCE);
    }

    void Frighten(Vector3 position, float distanceSq)
    {
        if (!Entities.Exists(triggerEntity))
            triggerEntity = Entities.Create(ComponentType.Of<TriggerComponent>());
        Entities.Write<TriggerComponent>(triggerEntity) = new TriggerComponent
        {
            Position = position,
            TriggerDistanceSQ = distanceSq,
            TriggerAreaType = TriggerAreaType.FearPointTrigger,
        };
    }

    void DestroyTrigger()
    {
        if (Entities.Exists(triggerEntity))
            Entities.Destroy(triggerEntity);
        triggerEntity = Entity.Null;
    }
}

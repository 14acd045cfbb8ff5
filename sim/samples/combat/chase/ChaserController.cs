using System.Collections;

namespace Streethaul.Sim.Samples;

/// <summary>Sends police cars after a player who shoots, and takes back those that have lost him or are wrecked.</summary>
public sealed class ChaserController : SceneComponent
{
    const int POOL_SIZE = 5, MAX_ATTEMP_COUNT = 5;
    const float ATTEMP_TIME = 4; // seconds after which it looks for places again
    const float StartUp = 0.5f; // seconds

    readonly Dictionary<int, ObjectPool> carPools = [];
    readonly List<RigidTransform> spawnedTrafficSpawnPoints = [];
    readonly List<int> indexInUse = [];
    readonly List<ChasingCarBehaviour> currentChasingCars = [];
    PlayerScaryTriggerSystem? playerScaryTriggerSystem;
    IAIShotTargetProvider shootTargetProvider = null!;
    AINpcInteractCarService aiNpcExitCarService = null!;
    PoliceSceneNpcFactory policeNpcFactory = null!;
    PoliceNpcInCarFactory? policeNpcInCarFactory;
    Routine? chasingRoutine;
    bool isChasing, chasingStarted;
    double unlockTimestamp, nextSpawnTime;

    /// <summary>From the road to where a car appears.</summary>
    public Vector3 spawnOffset = Vector3.UnitY;

    /// <summary>Switched on when a chase begins.</summary>
    public SceneObject? carNavMeshSurface;

    /// <summary>Which of <see cref="carTemplates"/> hunts.</summary>
    public int chasingCarTemplateIndex;
    public string? defaultNpcID;
    public int maxCars = 3;

    /// <summary>How often it tries to seat an officer.</summary>
    public int initialNpcInCarCount = 3;
    public List<WeaponType> availableWeapons = [WeaponType.Revolver, WeaponType.TommyGun];

    /// <summary>Each makes an object with a <see cref="ChasingCarBehaviour"/>.</summary>
    public List<Template> carTemplates = [];
    public float spawnDelay = 1; // seconds between two cars

    /// <summary>The player's first shot starts a chase.</summary>
    public bool ReadyForTrigger { get; set; }

    public IReadOnlyList<ChasingCarBehaviour> CurrentChasingCars => currentChasingCars;

    public bool IsChasing
    {
        get => isChasing;
        set
        {
            if (isChasing == value)
                return;
            isChasing = value;
            if (value)
                chasingRoutine ??= StartRoutine(SpawnRoutine());
        }
    }

    public void Construct(
        PoliceSceneNpcFactory policeNpcFactory,
        PoliceNpcInCarFactory? policeNpcInCarFactory,
        GeneralSettingData generalSettingData)
    {
        this.policeNpcFactory = policeNpcFactory;
        this.policeNpcInCarFactory = policeNpcInCarFactory;
        aiNpcExitCarService = new AINpcInteractCarService();
        shootTargetProvider = new ChaserCarEntityTargetProvider(DefaultWorldHolder.Of(Host).Entities);
        ReadyForTrigger = generalSettingData.ChasingCarsSupport;
    }

    // ---- beginning and ending ----

    public void StartChase() => IsChasing = true;

    /// <summary>Those who are out go on.</summary>
    public void StopChasing()
    {
        IsChasing = false;
        chasingStarted = false;
    }

    public void StopChasingImmediate()
    {
        foreach (var car in currentChasingCars.ToArray())
            RemoveCar(car);
        StopChasing();
    }

    protected override void TurnedOn() => Listen();

    protected override void FirstFrame()
    {
        for (int i = 0; i < carTemplates.Count; i++)
        {
            var pool = PoolManager.Instance!.PoolForObject(carTemplates[i]);
            pool.preInstantiateCount = POOL_SIZE;
            carPools[i] = pool;
        }
        Listen();
    }

    protected override void TurnedOff()
    {
        IsChasing = false;
        chasingRoutine?.Stop();
        chasingRoutine = null;
        if (playerScaryTriggerSystem is null)
            return;
        playerScaryTriggerSystem.OnStartShooting -= StartedShooting;
        playerScaryTriggerSystem = null;
    }

    /// <summary>The city makes the system only after this component has started.</summary>
    protected override void EachFrame()
    {
        if (playerScaryTriggerSystem is null)
            Listen();
    }

    void Listen()
    {
        if (playerScaryTriggerSystem is not null || DefaultWorldHolder.Of(Host).Find<PlayerScaryTriggerSystem>() is not { } system)
            return;
        playerScaryTriggerSystem = system;
        system.OnStartShooting += StartedShooting;
    }

    void StartedShooting()
    {
        if (ReadyForTrigger)
            IsChasing = true;
    }

    // ---- sending cars ----

    IEnumerator SpawnRoutine()
    {
        chasingStarted = true;
        carNavMeshSurface?.SetActive(true);
        yield return new WaitSeconds(StartUp);
        while (isChasing)
        {
            chasingStarted = true;
            if (ShouldSpawn())
                Spawn(1);
            yield return null;
        }
        chasingRoutine = null;
    }

    bool ShouldSpawn() =>
        isChasing
        && chasingStarted
        && currentChasingCars.Count < maxCars
        && Host.Time.Now > nextSpawnTime
        && Host.Time.Now > unlockTimestamp;

    void Spawn(int count)
    {
        spawnedTrafficSpawnPoints.Clear();
        nextSpawnTime = Host.Time.Now + spawnDelay;
        int placed = 0;
        for (int attempt = 0; attempt <= MAX_ATTEMP_COUNT; attempt++)
        {
            if (placed == count)
                return;
            var target = shootTargetProvider.GetTarget();
            var point = ChaserCarSpawnHelper.GetSpawnPoint(target);
            if (point.Position.X == 0 || point.Position.Z == 0 || spawnedTrafficSpawnPoints.Contains(point))
                continue;
            SpawnCar(target, point, placed++);
        }
        unlockTimestamp = Host.Time.Now + ATTEMP_TIME;
    }

    void SpawnCar(Vector3 target, RigidTransform point, int placed)
    {
        spawnedTrafficSpawnPoints.Add(point);
        if (carPools.GetValueOrDefault(chasingCarTemplateIndex)?.Pop()?.Get<ChasingCarBehaviour>() is not { } car)
            return;
        currentChasingCars.Add(car);
        UpdateSideChasing();
        car.Initialize(shootTargetProvider, Camera.Main, placed);
        car.ChaseIndex = Enumerable.Range(0, maxCars + 1).First(index => index == maxCars || !indexInUse.Contains(index));
        indexInUse.Add(car.ChaseIndex);
        SeatPolice(car);
        car.OutOfTargetRange += RemoveCar;
        car.Get<HealthBehaviourBase>()!.OnDeathEffectFinished += Wrecked;
        car.SetPositionAndRotation(point.Position + spawnOffset, Facing(target, point));
        car.Enabled = true;
    }

    /// <summary>Along the road, to the side on which the player is.</summary>
    static Quaternion Facing(Vector3 target, RigidTransform point)
    {
        var along = Vector3.Transform(Vector3.UnitZ, point.Rotation);
        return Rotations.Look(Vector3.Dot((target - point.Position).Flat(), along) > 0 ? along : -along);
    }

    /// <summary>One officer with a gun; a car without a free seat hunts without him.</summary>
    void SeatPolice(ChasingCarBehaviour car)
    {
        if (car.Get<ICarSlots>() is not { } seats)
            return;
        seats.Initialize(aiNpcExitCarService);
        for (int attempt = 0; attempt < initialNpcInCarCount && seats.HasSlots; attempt++)
        {
            if (policeNpcFactory.Get(defaultNpcID ?? "", Vector3.Zero, Quaternion.Identity) is not { } officer)
                return;
            if (seats.EnterCar(defaultNpcID, officer.Object, driver: false) is not { } seat)
            {
                ObjectPoolHelper.ReturnToPool(officer.Object);
                continue;
            }
            var weapons = seat.NpcInCarActor!.Get<NpcInCar>()!.WeaponHolder;
            weapons.ReleaseWeaponOnDisable = false;
            weapons.ReturnWeapons();
            weapons.InitializeWeapon(availableWeapons[Host.Random.Next(availableWeapons.Count)]);
            return;
        }
    }

    // ---- taking them back ----

    void Wrecked(HealthBehaviourBase health)
    {
        health.OnDeathEffectFinished -= Wrecked;
        RemoveCar(health.Get<ChasingCarBehaviour>()!);
    }

    void RemoveCar(ChasingCarBehaviour car)
    {
        if (!currentChasingCars.Remove(car))
            return;
        car.OutOfTargetRange -= RemoveCar;
        car.Get<HealthBehaviourBase>()!.OnDeathEffectFinished -= Wrecked;
        indexInUse.Remove(car.ChaseIndex);
        car.Get<ICarSlots>()?.ExitCarAll(includeDrive: true, static (officer, _) => Dismiss(officer));
        ObjectPoolHelper.ReturnToPool(car.Object);
        UpdateSideChasing();
    }

    static void Dismiss(SceneObject? officer)
    {
        if (!officer.Exists())
            return;
        officer.Get<NpcWeaponHolder>()?.ReturnWeapons();
        ObjectPoolHelper.ReturnToPool(officer);
    }

    void UpdateSideChasing()
    {
        foreach (var car in currentChasingCars)
            car.CanSideChasing = currentChasingCars.Count > 1;
    }
}

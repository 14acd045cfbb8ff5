using System.Collections;

namespace Streethaul.Sim.Samples;

/// <summary>Sends police cars after a player who shoots, and removes those that have lost him or were destroyed.</summary>
public sealed class ChaserController : SceneComponent
{
    const int POOL_SIZE = 5, MAX_ATTEMP_COUNT = 5;
    const float ATTEMP_TIME = 4; // seconds to wait after no place for a car was found
    const float StartDelay = 0.5f; // seconds between the start of a chase and the first car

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

    /// <summary>Where a car spawns, relative to the road node.</summary>
    public Vector3 spawnOffset = Vector3.UnitY;

    /// <summary>The surface for the navigation mesh. It is enabled when a chase begins.</summary>
    public SceneObject? carNavMeshSurface;

    /// <summary>Index of the template in <see cref="carTemplates"/> that is used.</summary>
    public int chasingCarTemplateIndex;
    public string? defaultNpcID;
    public int maxCars = 3;

    /// <summary>How many times the controller tries to seat an officer in a new car.</summary>
    public int initialNpcInCarCount = 3;
    public List<WeaponType> availableWeapons = [WeaponType.Revolver, WeaponType.TommyGun];

    /// <summary>Each template makes an object with a <see cref="ChasingCarBehaviour"/>.</summary>
    public List<Template> carTemplates = [];
    public float spawnDelay = 1; // seconds between two cars

    /// <summary>Whether the player's first shot starts a chase.</summary>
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
            if (value && chasingRoutine is null or { IsDone: true })
                chasingRoutine = StartRoutine(SpawnRoutine());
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

    // ---- start and end ----

    public void StartChase() => IsChasing = true;

    /// <summary>Sends no more cars. Cars that are on the road already continue the chase.</summary>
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

    protected override void TurnedOn() => ListenForShots();

    protected override void FirstFrame()
    {
        for (var i = 0; i < carTemplates.Count; i++)
        {
            var pool = PoolManager.Instance!.PoolForObject(carTemplates[i]);
            pool.preInstantiateCount = POOL_SIZE;
            carPools[i] = pool;
        }
        ListenForShots();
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

    /// <summary>Tries again to find the system that reports shots, because the city creates it after this component has started.</summary>
    protected override void EachFrame()
    {
        if (playerScaryTriggerSystem is null)
            ListenForShots();
    }

    void ListenForShots()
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

    // ---- spawning ----

    IEnumerator SpawnRoutine()
    {
        chasingStarted = true;
        carNavMeshSurface?.SetActive(true);
        yield return new WaitSeconds(StartDelay);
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
        && shootTargetProvider.HasTarget
        && currentChasingCars.Count < maxCars
        && Host.Time.Now > nextSpawnTime
        && Host.Time.Now > unlockTimestamp;

    void Spawn(int count)
    {
        spawnedTrafficSpawnPoints.Clear();
        nextSpawnTime = Host.Time.Now + spawnDelay;
        var placed = 0;
        for (var attempt = 0; attempt <= MAX_ATTEMP_COUNT; attempt++)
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
        car.Get<HealthBehaviourBase>()!.OnDeathEffectFinished += RemoveWreck;
        car.SetPositionAndRotation(point.Position + spawnOffset, Facing(target, point));
        car.Enabled = true;
    }

    /// <summary>The car stands along the road, and faces the direction that leads towards the player.</summary>
    static Quaternion Facing(Vector3 target, RigidTransform point)
    {
        var along = Vector3.Transform(Vector3.UnitZ, point.Rotation);
        return Rotations.Look(Vector3.Dot((target - point.Position).Flat(), along) > 0 ? along : -along);
    }

    /// <summary>Seats one armed officer. A car without a free seat takes part without an officer.</summary>
    void SeatPolice(ChasingCarBehaviour car)
    {
        if (car.Get<ICarSlots>() is not { } seats)
            return;
        seats.Initialize(aiNpcExitCarService);
        for (var attempt = 0; attempt < initialNpcInCarCount && seats.HasSlots; attempt++)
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
            if (availableWeapons.Count > 0)
                weapons.InitializeWeapon(availableWeapons[Host.Random.Next(availableWeapons.Count)]);
            return;
        }
    }

    // ---- removal ----

    void RemoveWreck(HealthBehaviourBase health)
    {
        health.OnDeathEffectFinished -= RemoveWreck;
        RemoveCar(health.Get<ChasingCarBehaviour>()!);
    }

    void RemoveCar(ChasingCarBehaviour car)
    {
        if (!currentChasingCars.Remove(car))
            return;
        car.OutOfTargetRange -= RemoveCar;
        car.Get<HealthBehaviourBase>()!.OnDeathEffectFinished -= RemoveWreck;
        indexInUse.Remove(car.ChaseIndex);
        car.Get<ICarSlots>()?.ExitCarAll(includeDrive: true, static (officer, _) => ReturnToPool(officer));
        ObjectPoolHelper.ReturnToPool(car.Object);
        UpdateSideChasing();
    }

    static void ReturnToPool(SceneObject? officer)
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

using Streethaul.Sim.Culling;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

public sealed partial class TrafficSpawnerSystem
{
    /// <summary>
    /// Places and creates the cars of one run, on the main thread. All random numbers come from the run's
    /// own seed. Parameters that one car has changed stay as they are for the next.
    /// </summary>
    sealed partial class SpawnJob
    {
        const int MaxAttemptSearchCarModelCount = 20;
        const int MaxInitialSpawnAttemptCount = 100;
        const int MaxSpawnAttemptCountByCar = 20;
        const int MaxSpawnAttemptCountByCycle = 3;

        /// <summary>
        /// PERF: the most places that a run tries while the game is played, which takes well under a millisecond.
        /// Where none is free, more tries would hardly help.
        /// </summary>
        const int MaxPlacesByTopUp = 500;

        readonly TrafficSpawnerSystem spawner;
        readonly EntityManager entities;
        readonly EntityCommandBuffer commandBuffer;
        readonly TemplateTable templates;
        readonly PathGraphSystem.Singleton graph;
        readonly TrafficNodeResolverSystem.RuntimePathDataRef runtimePaths;
        readonly CarHashMapSystem.Singleton carHashMap;
        readonly CullSystemConfig cullConfig;
        readonly TrafficSpawnerConfigBlob config;
        readonly bool mayAppearInView;
        readonly float randomLateralOffset;
        readonly bool healthSupport;
        readonly float time;
        int currentParkingCarsCount;
        TrafficSpawnParams trafficSpawnParams;
        TemplateEntityData template;
        XorShift randomGen;

        public SpawnJob(TrafficSpawnerSystem spawner, EntityCommandBuffer commandBuffer, TrafficSpawnParams car)
        {
            this.spawner = spawner;
            this.commandBuffer = commandBuffer;
            trafficSpawnParams = car;
            entities = spawner.Entities;
            templates = spawner.templateEntities;
            config = spawner.spawnerConfig;
            currentParkingCarsCount = spawner.CurrentParkingCarsCount;
            time = (float)spawner.World.Time.ElapsedTime;
            randomGen = new XorShift(XorShift.DrawSeed(spawner.Random));
            graph = spawner.Graph;
            runtimePaths = entities.Singleton<TrafficNodeResolverSystem.RuntimePathDataRef>();
            // At the first fill, the system that builds the hash map may not have run yet.
            if (entities.HasSingleton<CarHashMapSystem.Singleton>())
                carHashMap = entities.Singleton<CarHashMapSystem.Singleton>();
            cullConfig = entities.Singleton<CullSystemConfigReference>().Config;
            mayAppearInView = spawner.IsEveryRoadInView
                || entities.Singleton<CitySpawnConfigReference>().Config.TrafficSpawnStateNode == CullState.InViewOfCamera;
            randomLateralOffset = entities.Singleton<TrafficDestinationConfigReference>().Config.RandomLateralOffset;
            healthSupport = entities.Singleton<CommonGeneralSettingsReference>().Config.HealthSupport;
        }

        public required int SpawnCount { get; init; }
        public required bool IsInitialSpawn { get; init; }

        public void Execute()
        {
            if (templates.Count == 0)
                return;
            if (IsInitialSpawn)
                FillCity();
            else
                TopUp();
        }

        void FillCity()
        {
            int failures = 0;
            for (int spawned = 0; spawned < SpawnCount;)
            {
                if (Spawn(out bool mayRetry))
                    spawned++;
                else if (++failures == MaxInitialSpawnAttemptCount || trafficSpawnParams.CustomSpawnSystem || !mayRetry)
                    return;
            }
        }

        void TopUp()
        {
            int failedCars = 0;
            for (int car = 0; car < SpawnCount; car++)
            {
                failedCars = SpawnWithRetries() ? 0 : failedCars + 1;
                if (failedCars == MaxSpawnAttemptCountByCycle)
                    return;
            }
        }

        bool SpawnWithRetries()
        {
            bool mayRetry = true;
            for (int attempt = 0; attempt < MaxSpawnAttemptCountByCar && mayRetry && placesTried < MaxPlacesByTopUp; attempt++)
                if (Spawn(out mayRetry))
                    return true;
            return false;
        }

        bool Spawn(out bool mayRetry)
        {
            int model = SetCarModel(out mayRetry);
            if (model == -1)
                return false;
            templates.TryGet(model, out template);
            var node = trafficSpawnParams.customSpawnData ? CustomSpawnNode() : InitializeSpawnData();
            if (node == Entity.Null)
                return false;
            InitializeTarget(node);
            if (template.TemplateEntity != Entity.Null)
                CreateCar();
            trafficSpawnParams.Reset();
            return true;
        }

        Entity CustomSpawnNode()
        {
            if (!trafficSpawnParams.CustomSpawnSystem || trafficSpawnParams.customInitIndex != -1)
                SetLateralOffset();
            return trafficSpawnParams.spawnNodeEntity;
        }

        int SetCarModel(out bool mayRetry)
        {
            mayRetry = true;
            for (int draw = 0; draw < MaxAttemptSearchCarModelCount && trafficSpawnParams.carModelIndex == -1; draw++)
                trafficSpawnParams.carModelIndex = templates.Pick(randomGen.NextFloat() * templates.SumSpawnWeight);
            int model = trafficSpawnParams.carModelIndex;
            if (templates.TryGet(model, out _))
                return model;
            if (trafficSpawnParams.CustomSpawnSystem)
            {
                mayRetry = false;
                return -1;
            }
            // This attempt creates no car. The next one takes any model.
            trafficSpawnParams.Reset();
            return model;
        }
    }
}

using Streethaul.Sim.Culling;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

public sealed partial class TrafficSpawnerSystem
{
    /// <summary>
    /// Creates the cars of one run, on the main thread. Each car gets a model, a free place on a lane, and a target, in this order. Models
    /// and places are drawn with the run's own seed.
    /// </summary>
    sealed class SpawnJob
    {
        const int MaxAttemptSearchCarModelCount = 20;
        const int MaxInitialSpawnAttemptCount = 100;
        const int MaxSpawnAttemptCountByCar = 20;
        const int MaxSpawnAttemptCountByCycle = 3;

        /// <summary>
        /// PERF: the greatest number of places that a run tries while the game is played. That takes well under a millisecond. Where none
        /// is free, more tries would hardly help.
        /// </summary>
        const int MaxPlacesByTopUp = 500;

        readonly SpawnArea area;
        readonly PathGraphSystem.Singleton graph;
        readonly TemplateTable templates;
        readonly SpawnLanes lanes;
        readonly SpawnPlaces places;
        readonly CarCreator cars;

        /// <summary>Describes the car that is created next. Values that aren't set again are still those of the last car.</summary>
        TrafficSpawnParams trafficSpawnParams;
        XorShift randomGen;

        public SpawnJob(TrafficSpawnerSystem spawner, SpawnArea area, EntityCommandBuffer commandBuffer, TrafficSpawnParams car)
        {
            this.area = area;
            graph = spawner.Graph;
            templates = spawner.templateEntities;
            trafficSpawnParams = car;
            randomGen = new XorShift(XorShift.DrawSeed(spawner.Random));
            places = new SpawnPlaces(spawner, area);
            lanes = new SpawnLanes(spawner, places);
            cars = new CarCreator(spawner.Entities, commandBuffer);
        }

        public required int SpawnCount { get; init; }

        public void Execute()
        {
            if (templates.Count == 0)
                return;
            if (area.IsInitialSpawn)
                FillCity();
            else
                TopUp();
        }

        void FillCity()
        {
            var failures = 0;
            for (var spawned = 0; spawned < SpawnCount;)
            {
                var mayBeAnyModel = trafficSpawnParams.carModelIndex == -1;
                if (Spawn(ref trafficSpawnParams, out var mayRetry))
                    spawned++;
                else if (++failures == MaxInitialSpawnAttemptCount || trafficSpawnParams.CustomSpawnSystem || !mayRetry)
                    return;
                else if (mayBeAnyModel)
                    trafficSpawnParams.Reset(); // another model may fit where this one doesn't
            }
        }

        void TopUp()
        {
            var failedCars = 0;
            for (var car = 0; car < SpawnCount; car++)
            {
                failedCars = SpawnWithRetries() ? 0 : failedCars + 1;
                if (failedCars == MaxSpawnAttemptCountByCycle)
                    return;
            }
        }

        /// <summary>
        /// Looks for a place for one model after another. If each attempt drew its own, long vehicles would become rare, because few places
        /// have room for them.
        /// </summary>
        bool SpawnWithRetries()
        {
            var mayBeAnyModel = trafficSpawnParams.carModelIndex == -1;
            var mayRetry = true;
            for (var attempt = 0; attempt < MaxSpawnAttemptCountByCar && mayRetry && places.Tried < MaxPlacesByTopUp; attempt++)
                if (Spawn(ref trafficSpawnParams, out mayRetry))
                    return true;
            if (mayBeAnyModel)
                trafficSpawnParams.Reset();
            return false;
        }

        bool Spawn(ref TrafficSpawnParams car, out bool mayRetry)
        {
            var model = SetCarModel(ref car, out mayRetry);
            if (model == -1)
                return false;
            templates.TryGet(model, out var template);
            var node = car.customSpawnData ? GetCustomNode(ref car) : lanes.InitializeSpawnData(ref car, template, ref randomGen);
            if (node == Entity.Null)
                return false;
            InitializeTarget(ref car, node);
            if (template.TemplateEntity != Entity.Null)
            {
                cars.Create(car, template);
                places.AddSpawnedCar(car, template);
            }
            car.Reset();
            return true;
        }

        int SetCarModel(ref TrafficSpawnParams car, out bool mayRetry)
        {
            mayRetry = true;
            for (var draw = 0; draw < MaxAttemptSearchCarModelCount && car.carModelIndex == -1; draw++)
                car.carModelIndex = templates.Pick(randomGen.NextFloat() * templates.SumSpawnWeight);
            var model = car.carModelIndex;
            if (templates.TryGet(model, out _))
                return model;
            if (car.CustomSpawnSystem)
            {
                mayRetry = false;
                return -1;
            }
            // There is no template for this model, so this attempt creates no car. The next one takes any model.
            car.Reset();
            return model;
        }

        Entity GetCustomNode(ref TrafficSpawnParams car)
        {
            if (!car.CustomSpawnSystem || car.customInitIndex != -1)
                lanes.SetLateralOffset(ref car);
            return car.spawnNodeEntity;
        }

        void InitializeTarget(ref TrafficSpawnParams car, Entity spawnNode)
        {
            if (car.trafficPathComponent.CurrentGlobalPathIndex < 0)
            {
                car.trafficPathComponent = new TrafficPathComponent
                {
                    DestinationWayPoint = car.spawnPosition,
                    LocalPathNodeIndex = 1,
                    CurrentGlobalPathIndex = car.globalPathIndex,
                };
                lanes.SetLateralOffset(ref car);
            }
            if (car.customSpawnData)
                return;
            car.destinationComponent = new TrafficDestinationComponent
            {
                // A car that starts at its own node has arrived there, also if it stands farther back, before the crosswalk of a light.
                Destination = car.targetNodeEntity == car.previousNodeEntity
                    ? car.spawnPosition
                    : graph.GetEndPosition(car.globalPathIndex),
                PathConnectionType = car.pathConnectionType,
                DestinationNode = car.targetNodeEntity,
                PreviousNode = car.previousNodeEntity,
                CurrentNode = car.previousNodeEntity,
                NextGlobalPathIndex = -1,
            };
            car.spawnNodeEntity = spawnNode;
            car.hasDriver = true;
        }
    }
}

/*
 * Completes the description of the next car in trafficSpawnParams and creates the car from it.
 * InitializeTarget has to come first: it fills in path, sideways offset and destination, which
 * CreateCar then copies to the new entity through the command buffer. Data that a custom spawn
 * brings along is kept. At the end the car's place is added to tempSpawnCars. The methods pass
 * little to each other, but share trafficSpawnParams and template, which must both belong to the
 * same car.
 */
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

public sealed partial class TrafficSpawnerSystem
{
    // Creates the car once its place is known.
    sealed partial class SpawnJob
    {
        /// <summary>Moves the car and its first waypoint to the same side, so that a lane's cars don't drive in one exact line.</summary>
        void SetLateralOffset()
        {
            // Taken by reference, so that the changes below reach trafficSpawnParams and not a
            // copy.
            ref var path = ref trafficSpawnParams.trafficPathComponent;
            if (randomLateralOffset == 0 || path.CurrentGlobalPathIndex < 0)
                return;
            // The place goes into the generator before it is shifted, so this draw has to stay
            // above the shift.
            float offset =
                VantrelMathematicsExtension.GetRandomGen(time, trafficSpawnParams.targetNodeEntity.Index, trafficSpawnParams.spawnPosition)
                    .NextFloat(-randomLateralOffset, randomLateralOffset);
            path.LateralOffset = offset;
            // The index must be at least 1 here, because the node before the waypoint is read.
            // InitializeTarget sets 1, which gives node 0, the start of the path.
            var passed = graph.GetPathNodeData(path.CurrentGlobalPathIndex, path.LocalPathNodeIndex - 1).Position;
            var direction = (path.DestinationWayPoint - passed).Normalized();
            // A horizontal vector at right angles to the direction. Heading (0, 0, 1) with offset
            // 0.5 gives (-0.5, 0, 0). On a slope the shift is smaller than the offset: heading (0,
            // 0.6, 0.8) gives (-0.4, 0, 0). The height never changes.
            var aside = new Vector3(-direction.Z, 0, direction.X) * offset;
            // Each call adds to the place it finds, so a second call for the same car would shift
            // it again.
            trafficSpawnParams.spawnPosition += aside;
            path.DestinationWayPoint += aside;
        }

        void InitializeTarget(Entity spawnNode)
        {
            ref var car = ref trafficSpawnParams;
            // A negative index means that no path has been set yet. A path that a custom spawn has
            // already filled in is left alone, with its offset.
            if (car.trafficPathComponent.CurrentGlobalPathIndex < 0)
            {
                car.trafficPathComponent = new TrafficPathComponent
                {
                    DestinationWayPoint = car.spawnPosition,
                    LocalPathNodeIndex = 1,
                    CurrentGlobalPathIndex = car.globalPathIndex,
                };
                // Has to follow the assignment above, since it returns at once while the path
                // index is negative.
                SetLateralOffset();
            }
            // Custom cars keep the destination, spawn node and driver that they came with.
            if (car.customSpawnData)
                return;
            // If target and previous node are the same, the car heads for that node itself, else
            // for the end of its lane. The previous node is also the current one, which later
            // decides about TrafficAtLightNodeTag.
            car.destinationComponent = new TrafficDestinationComponent
            {
                Destination = car.targetNodeEntity == car.previousNodeEntity
                    ? entities.Read<LocalTransform>(car.targetNodeEntity).Position
                    : graph.GetEndPosition(car.globalPathIndex),
                PathConnectionType = car.pathConnectionType,
                DestinationNode = car.targetNodeEntity,
                PreviousNode = car.previousNodeEntity,
                CurrentNode = car.previousNodeEntity,
                NextGlobalPathIndex = -1,
            };
            // SetDefaultSettings compares this with the target node to decide about
            // TrafficInitTag.
            car.spawnNodeEntity = spawnNode;
            car.hasDriver = true;
        }

        /// <summary>
        /// Expects a template whose entity can be instantiated; nothing is checked here.
        /// </summary>
        void CreateCar()
        {
            var car = commandBuffer.Instantiate(template.TemplateEntity);
            SetDefaultSettings(car);
            SetAdditionalSettings(car);
            AddSpawnedCar();
        }

        void SetDefaultSettings(Entity car)
        {
            ref readonly var parameters = ref trafficSpawnParams;
            // The offset is added to the transform alone, so AddSpawnedCar still works with the
            // place without it.
            commandBuffer.Set(
                car,
                LocalTransform.At(parameters.spawnPosition + new Vector3(0, template.OffsetY, 0), parameters.spawnRotation));
            commandBuffer.Set(
                car,
                new TrafficMovementComponent { CurrentCalculatedRotation = parameters.spawnRotation, CurrentMovementDirection = 1 });
            commandBuffer.Set(car, parameters.destinationComponent);
            commandBuffer.Set(car, parameters.trafficPathComponent);
            commandBuffer.Set(car, new TrafficTargetDirectionComponent());
            commandBuffer.Set(car, new SpeedComponent { LaneLimit = parameters.speedLimit });
            if (parameters.destinationComponent.PathConnectionType == PathConnectionType.PathPoint)
                commandBuffer.SetEnabled<TrafficNextTrafficNodeRequestTag>(car, true);
            if (!parameters.hasDriver)
            {
                commandBuffer.SetEnabled<HasDriverTag>(car, false);
                commandBuffer.SetEnabled<CarEngineStartedTag>(car, false);
            }
            // Independent of the check above: a car without a driver whose engine is stopping goes
            // through both.
            if (parameters.hasStoppingEngine)
                InteractCarUtils.StopEngine(commandBuffer, car, removeDriverAfter: true);
            // Three things must hold: health is switched on, the custom value isn't 0, and the
            // template has a health component. Otherwise the template's state stays.
            if (healthSupport && parameters.customInitialHealth != 0 && entities.Has<HealthComponent>(template.TemplateEntity))
                commandBuffer.Set(car, new HealthComponent(parameters.customInitialHealth));
            // A car that starts at rest keeps the template's velocities. A moving one gets the
            // same value in both components, the second only if its template has a physics
            // velocity.
            if (parameters.velocity != Vector3.Zero)
            {
                commandBuffer.Set(car, new VelocityComponent { Value = parameters.velocity });
                if (entities.Has<PhysicsVelocity>(template.TemplateEntity))
                    commandBuffer.Set(car, new PhysicsVelocity { Linear = parameters.velocity });
            }
            if (parameters.spawnNodeEntity == parameters.targetNodeEntity)
                commandBuffer.SetEnabled<TrafficInitTag>(car, true);
            if (parameters.destinationComponent.CurrentNode != Entity.Null)
                commandBuffer.SetEnabled<TrafficAtLightNodeTag>(car, true);
        }

        void SetAdditionalSettings(Entity car)
        {
            // At most one component is added, and none for kinds that aren't listed.
            switch (trafficSpawnParams.trafficCustomInit)
            {
                case TrafficCustomInitType.TrafficPublic:
                    commandBuffer.Add(
                        car,
                        new TrafficPublicInitComponent { RouteEntitySettings = trafficSpawnParams.customRelatedEntityIndex });
                    break;
                case TrafficCustomInitType.RoadSegmentDebug:
                    commandBuffer.Add(car, new TrafficRoadSegmentInitComponent { HashID = trafficSpawnParams.customInitIndex });
                    break;
                case TrafficCustomInitType.PlayerControlled:
                    commandBuffer.Add<TrafficPlayerSelected>(car);
                    break;
                case TrafficCustomInitType.UserCallback:
                    commandBuffer.Add<TrafficSpawnCallbackTag>(car);
                    break;
            }
        }

        void AddSpawnedCar()
        {
            var rotation = trafficSpawnParams.spawnRotation;
            // Moves back from the car's place along its own heading. At (10, 0, 50) with no
            // rotation and an AdditionalOffsetHalf of 3, the middle is (10, 0, 47). The sideways
            // offset is already part of the place.
            var middle = trafficSpawnParams.spawnPosition - Vector3.Transform(Vector3.UnitZ, rotation) * template.AdditionalOffsetHalf;
            // The path index is taken from the path component, not from globalPathIndex, so it is
            // also right for custom cars that brought their own path.
            tempSpawnCars.Add(new CarSpawnInfo(
                trafficSpawnParams.trafficPathComponent.CurrentGlobalPathIndex,
                middle,
                template.TotalHalfLength,
                LayoutOf(middle, rotation)));
        }
    }
}

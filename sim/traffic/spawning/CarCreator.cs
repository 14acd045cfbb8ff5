/*
 * Records the commands that turn a chosen template, place and target into a car. SpawnJob calls
 * Create once all three are known, and afterwards notes the taken place itself. Create
 * instantiates the template, overwrites the components that describe where and how the car starts,
 * and adds one more for special kinds of car. Changes go through the command buffer only. The
 * entity manager is just read, and is asked about the template's components, not about those of
 * the new car.
 */
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

public sealed partial class TrafficSpawnerSystem
{
    /// <summary>Creates a car from its template, and gives it what has been chosen for it.</summary>
    readonly struct CarCreator(EntityManager entities, EntityCommandBuffer commandBuffer)
    {
        /// <summary>
        /// Read once when the run's job is built, so that all cars of one run follow the same
        /// setting.
        /// </summary>
        readonly bool healthSupport = entities.Singleton<CommonGeneralSettingsReference>().Config.HealthSupport;

        /// <summary>
        /// Destination, path and spawn node must be filled in before, because they are copied or
        /// compared as they stand. Spawn skips this call if the template entity is null.
        /// </summary>
        public void Create(in TrafficSpawnParams parameters, in TemplateEntityData template)
        {
            var car = commandBuffer.Instantiate(template.TemplateEntity);
            SetDefaultSettings(car, parameters, template);
            SetAdditionalSettings(car, parameters);
        }

        void SetDefaultSettings(Entity car, in TrafficSpawnParams parameters, in TemplateEntityData template)
        {
            // Only the transform is raised by OffsetY: a place at height 2 with an offset of 0.5
            // gives 2.5. The parameters keep the lower place.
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
            // A car that starts at its target node fails LeadsOn, so it asks for a next node only
            // if its connection is a PathPoint.
            if (parameters.destinationComponent.PathConnectionType == PathConnectionType.PathPoint || LeadsOn(parameters, template))
                commandBuffer.SetEnabled<TrafficNextTrafficNodeRequestTag>(car, true);
            var hasIgnition = entities.Has<CarIgnitionRequestData>(template.TemplateEntity);
            // Without ignition data in the template, a stopping engine isn't run down by
            // StopEngine. Such a car loses driver and running engine at once, even if hasDriver is
            // true.
            if (!parameters.hasDriver || parameters.hasStoppingEngine && !hasIgnition)
            {
                commandBuffer.SetEnabled<HasDriverTag>(car, false);
                commandBuffer.SetEnabled<CarEngineStartedTag>(car, false);
            }
            if (parameters.hasStoppingEngine && hasIgnition)
                InteractCarUtils.StopEngine(commandBuffer, car, removeDriverAfter: true);
            // A custom health of 0 means that none was chosen, and the template's value stays.
            if (healthSupport && parameters.customInitialHealth != 0 && entities.Has<HealthComponent>(template.TemplateEntity))
                commandBuffer.Set(car, new HealthComponent(parameters.customInitialHealth));
            if (parameters.velocity != Vector3.Zero)
            {
                commandBuffer.Set(car, new VelocityComponent { Value = parameters.velocity });
                if (entities.Has<PhysicsVelocity>(template.TemplateEntity))
                    commandBuffer.Set(car, new PhysicsVelocity { Linear = parameters.velocity });
            }
            if (parameters.spawnNodeEntity == parameters.targetNodeEntity)
                commandBuffer.SetEnabled<TrafficInitTag>(car, true);
            // Cars without custom data have their previous node as current node, so the tag is
            // enabled for them whenever that node is known.
            if (parameters.destinationComponent.CurrentNode != Entity.Null)
                commandBuffer.SetEnabled<TrafficAtLightNodeTag>(car, true);
        }

        /// <summary>Whether the car starts on its way to a loaded node, and chooses by itself how it drives on from there.</summary>
        bool LeadsOn(in TrafficSpawnParams parameters, in TemplateEntityData template) =>
            parameters.spawnNodeEntity != parameters.targetNodeEntity
            && parameters.trafficCustomInit is not (TrafficCustomInitType.TrafficPublic or TrafficCustomInitType.PlayerControlled)
            && entities.IsEnabled<TrafficDefaultTag>(template.TemplateEntity)
            && entities.Exists(parameters.destinationComponent.DestinationNode);

        void SetAdditionalSettings(Entity car, in TrafficSpawnParams parameters)
        {
            // Kinds that aren't listed get no extra component.
            switch (parameters.trafficCustomInit)
            {
                case TrafficCustomInitType.TrafficPublic:
                    commandBuffer.Add(
                        car,
                        new TrafficPublicInitComponent { RouteEntitySettings = parameters.customRelatedEntityIndex });
                    break;
                case TrafficCustomInitType.RoadSegmentDebug:
                    commandBuffer.Add(car, new TrafficRoadSegmentInitComponent { HashID = parameters.customInitIndex });
                    break;
                case TrafficCustomInitType.PlayerControlled:
                    commandBuffer.Add<TrafficPlayerSelected>(car);
                    break;
                case TrafficCustomInitType.UserCallback:
                    commandBuffer.Add<TrafficSpawnCallbackTag>(car);
                    break;
            }
        }
    }
}

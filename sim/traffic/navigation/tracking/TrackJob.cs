using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

public sealed partial class TrafficTargetSystem
{
    readonly struct TrackJob : IChunkJob
    {
        /// <summary>
        /// Metres by which a car that backs up steers earlier for the next waypoint. If it missed one narrowly, it would circle round it,
        /// and leave its parking place in the wrong direction.
        /// </summary>
        const float RoomToBackUp = 1;

        /// <summary>Degrees by which a car turns in a second while it steers into a parking place at full lock.</summary>
        const float ParkingTurn = 20;

        /// <summary>
        /// PERF: metres from the end of its path within which it matters to a vehicle what the node there is for. Ways into parking places
        /// are shorter than that.
        /// </summary>
        const float NearNode = 40;

        public required EntityManager Entities { get; init; }
        public required PathGraphSystem.Singleton Graph { get; init; }
        public required TrafficDestinationConfig Config { get; init; }
        public required TrafficParkingConfig Parking { get; init; }

        /// <summary>Seconds by which cars steer later than usual because there are few frames a second.</summary>
        public required float ParkingDelay { get; init; }
        public required bool ChangesLanes { get; init; }
        public required float DefaultLaneSpeed { get; init; }

        public void Execute(Chunk chunk)
        {
            var vehicles = new TrackedVehicles(chunk);
            // PERF: the ends of all paths are read first. They lie far apart in the memory, but the processor fetches several of them at
            // once if nothing else is done in between.
            Span<PathEnd> ends = stackalloc PathEnd[chunk.Entities.Length];
            foreach (var i in chunk)
            {
                vehicles.Current = i;
                ends[i] = EndOfPath(vehicles);
            }
            foreach (var i in chunk)
            {
                vehicles.Current = i;
                Track(vehicles, ends[i]);
            }
        }

        /// <summary>The end of a vehicle's path.</summary>
        /// <param name="IsKnown">Whether the node there is loaded, or still far away.</param>
        readonly record struct PathEnd(Vector3 Position, bool IsKnown, TrafficNodeSettingsComponent Node);

        PathEnd EndOfPath(in TrackedVehicles vehicle)
        {
            var nodes = Graph.GetRouteNodes(vehicle.Path.CurrentGlobalPathIndex);
            ProcessorCache.Prefetch(nodes, vehicle.Path.LocalPathNodeIndex - 1);
            var position = nodes is [.., var last] ? last.Position : default;
            TrafficNodeSettingsComponent node = default;
            var isKnown = Vector3.DistanceSquared(vehicle.Transform.Position, vehicle.Destination.Destination) > NearNode * NearNode
                || Entities.TryRead(vehicle.Destination.DestinationNode, out node);
            return new PathEnd(position, isKnown, node);
        }

        void Track(in TrackedVehicles vehicle, in PathEnd end)
        {
            var nodes = Graph.GetRouteNodes(vehicle.Path.CurrentGlobalPathIndex);
            if (nodes.IsEmpty)
                return; // The street has been removed, and the vehicle will be, too.

            if (!vehicle.MeasureDistance(
                Entities,
                end.Position,
                end.IsKnown,
                Config.MaxDistanceFromPreviousLightSQ,
                Config.MinDistanceToNewLight,
                marksLightNode: true))
                return;
            if (Approach(vehicle, nodes, end.IsKnown, end.Node) && EndsPath(vehicle, nodes, end.IsKnown))
                Arrive(vehicle, end.IsKnown, end.Node);
            else
                FollowWaypoints(vehicle, nodes);
        }

        /// <summary>
        /// Aligns the vehicle with a parking place at the end of its path. Returns true once it is close enough to that end.
        /// </summary>
        bool Approach(in TrackedVehicles vehicle, ReadOnlySpan<RouteNodeData> nodes, bool known, in TrafficNodeSettingsComponent node)
        {
            var destination = vehicle.Destination.Destination;
            var distance = Vector3.Distance(vehicle.Transform.Position, destination);
            if (known && node.TrafficNodeType == TrafficNodeType.Parking)
            {
                // At few frames a second, the wheels turn back late, so they have to begin earlier.
                vehicle.Settings.CustomSteerDirectionAngle = Parking.CustomSteeringAngle + ParkingTurn * ParkingDelay;
                if (vehicle.Path.LocalPathNodeIndex == nodes.Length - 1)
                {
                    var forward = Entities.Read<LocalToWorld>(vehicle.Destination.DestinationNode).Forward;
                    if (Parking.AlignToNodeRotation)
                        AlignTo(vehicle, destination, forward, distance);
                    if (Parking.CalculateDistanceAlongForward)
                        return Math.Abs(Vector3.Dot(destination - vehicle.Transform.Position, forward)) < ParkingDistance(vehicle, node);
                }
            }
            return distance < (vehicle.Destination.PathConnectionType == PathConnectionType.PathPoint
                    ? Config.MinDistanceToPathPointTarget + ExtraReach(vehicle)
                : known ? AchieveDistance(node) : Config.MinDistanceToTarget);
        }

        /// <summary>
        /// A car with simulated wheels brakes on its last metre. Others stop at once, so they have to get closer, or they would stick out
        /// into the street.
        /// </summary>
        float ParkingDistance(in TrackedVehicles vehicle, in TrafficNodeSettingsComponent node) =>
            vehicle.StopAtOnce[vehicle.Current] ? MathF.Sqrt(Parking.AchieveDistanceSQ) : AchieveDistance(node);

        float AchieveDistance(in TrafficNodeSettingsComponent node) =>
            node.CustomAchieveDistance != 0 ? node.CustomAchieveDistance : Config.MinDistanceToTarget;

        /// <summary>
        /// Steers in the parking place's direction. Farther away, the vehicle also steers back onto the place's line. At few frames a
        /// second, it would swing across that line if it didn't reckon with how far it gets until it steers. That is measured in the
        /// direction in which it looks: as long as it turns, its middle moves aside.
        /// </summary>
        void AlignTo(in TrackedVehicles vehicle, Vector3 destination, Vector3 forward, float distance)
        {
            ref var path = ref vehicle.Path;
            if (distance <= Parking.AlignmentDistanceThreshold)
            {
                path.ForceTargetDirection = path.PathDirection == PathForwardType.Backward ? -forward : forward;
                return;
            }
            var untilSteered = vehicle.Transform.Forward * (vehicle.Speed.Value * ParkingDelay);
            var offset = vehicle.Transform.Position + untilSteered - destination;
            var aside = offset - forward * Vector3.Dot(offset, forward);
            aside.Y = 0;
            path.ForceTargetDirection = Vector3.Normalize(forward - Parking.CorrectionStrength * aside);
        }

        /// <summary>
        /// A vehicle close to the end may still have waypoints to follow: if it faces against the node's direction, it hasn't turned yet.
        /// </summary>
        bool EndsPath(in TrackedVehicles vehicle, ReadOnlySpan<RouteNodeData> nodes, bool known)
        {
            if (vehicle.Path.LocalPathNodeIndex >= nodes.Length - 1)
                return true;
            if (vehicle.Destination.PathConnectionType == PathConnectionType.PathPoint)
                return false;
            return !known || vehicle.Path.PathDirection != PathForwardType.Forward
                || Vector3.Dot(Entities.Read<LocalToWorld>(vehicle.Destination.DestinationNode).Forward, vehicle.Transform.Forward) >= 0;
        }

        static void Arrive(in TrackedVehicles vehicle, bool known, in TrafficNodeSettingsComponent node)
        {
            if (known && node.TrafficNodeType == TrafficNodeType.Parking)
            {
                vehicle.Path.ForceTargetDirection = Vector3.Zero;
                vehicle.Settings.CustomSteerDirectionAngle = 0;
            }
            vehicle.Arrive(known, usesNode: node.TrafficNodeType != TrafficNodeType.Default);
        }

        void FollowWaypoints(in TrackedVehicles vehicle, ReadOnlySpan<RouteNodeData> nodes)
        {
            ref var path = ref vehicle.Path;
            ReturnToLane.Steer(ref path, nodes, vehicle.Transform, vehicle.Speed.ValueAbs);
            var distance = Vector3.Distance(vehicle.Transform.Position, path.DestinationWayPoint);
            vehicle.Destination.DistanceToWaypoint = distance;

            var reach = vehicle.OnRails ? Config.MinDistanceToTargetRailRouteNode : Config.MinDistanceToTargetRouteNode;
            if (Config.HighSpeedRouteNodeCalc && vehicle.Speed.Value > DefaultLaneSpeed)
                reach *= vehicle.Speed.Value / DefaultLaneSpeed * Config.HighSpeedRouteNodeMult;
            reach += ExtraReach(vehicle);
            if (HasMissedWaypoint(vehicle, distance, Config) || distance < reach)
                Advance(vehicle, nodes);
        }

        static float ExtraReach(in TrackedVehicles vehicle) => vehicle.Path.PathDirection == PathForwardType.Backward ? RoomToBackUp : 0;

        void Advance(in TrackedVehicles vehicle, ReadOnlySpan<RouteNodeData> nodes)
        {
            ref readonly var passed = ref vehicle.PassWaypoint(nodes);
            if (ChangesLanes && MustChangeLane(vehicle.Path.CurrentGlobalPathIndex, passed, vehicle.Type))
                vehicle.Achieve(AchieveState.ChangeLane);
            else
                TrafficTargetUtils.TakeNextWaypoint(ref vehicle.Path, nodes, keepsLateralOffset: true);
        }

        /// <summary>Whether the lane ahead is closed to this vehicle, but one beside it is open.</summary>
        bool MustChangeLane(int pathIndex, in RouteNodeData passed, TrafficTypeComponent type)
        {
            ref readonly var path = ref Graph.GetPathData(pathIndex);
            return path.HasOption(PathOptions.HasCustomNode) && !passed.IsAvailable(type) && Graph.FindOpenLane(path, type) != -1;
        }
    }
}

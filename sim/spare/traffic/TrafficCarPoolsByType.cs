namespace Streethaul.Sim.Traffic;

// These pools differ only in their type, so that a scene can have one of each.
public sealed class TrafficCarPoolCustomPhysics : TrafficCarPoolBase;
public sealed class TrafficCarPoolHybridCustomPhysics : TrafficCarPoolBase;
public sealed class TrafficCarPoolPureEntity : TrafficCarPoolBase;
public sealed class TrafficCarPoolSimpleEntities : TrafficCarPoolBase;

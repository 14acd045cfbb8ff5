namespace Streethaul.Sim.Npc;

/// <summary>Provides the scene objects that cut cars out of the navigation mesh.</summary>
public sealed class NavMeshObstacleFactory : SimpleFactoryBase<NavigationObstacle>;

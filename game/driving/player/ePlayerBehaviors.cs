namespace Streethaul.Driving;

/// <summary>The kinds of player behaviours. Each Simulation lists those that it needs.</summary>
public enum ePlayerBehaviors
{
    Nothing,
    TrafficLogic,
    Weather,
    Radio,
    Wear,
    ScreenStreak,
    RouteOrientation,
    MissionVisualization,
    RouteIntegration,
    TileStreaming,
    MissionPOITriggers,
    TruckInputInitialization,
    CameraFunctions,
    TruckVFX,
    StreetAnnouncements,
    TruckAudio,
    HUDNotifications,
    VisualStateController,
    TruckFollowingKillzone,
    BreakableRoadSide,
}

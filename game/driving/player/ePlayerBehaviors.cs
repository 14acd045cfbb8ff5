namespace Streethaul.Driving;

/// <summary>What kind a player behaviour is. A simulation flow names the kinds it wants.</summary>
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

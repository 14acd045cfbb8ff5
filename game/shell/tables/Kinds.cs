/*
 * Lists the kinds by which the tables are looked up. Each enum ends in Count, which is no kind but
 * the number of values before it, as numbering starts at zero. A new value goes directly before
 * Count, because images, templates and level rewards refer to the others by number.
 */
namespace Streethaul.Shell;

public enum eReward
{
    Cash,
    XP,
    Korvites,
    TruckParts,
    Trucks,
    GarageOperationUnlock,
    Paint,
    Location,
    Count,
}

public enum eGarageAction
{
    PowerWash,
    Paint,
    Count,
}

public enum eIconType
{
    GenericTruckIcon,
    PowerWashIcon,
    LocationIcon,
    Count,
}

/// <summary>
/// The number is also the position of the screen's template in uiTemplates: MissionEnd is 3.
/// </summary>
public enum eUIType
{
    GarageHud,
    DriveHud,
    IntroHud,
    MissionEnd,
    CompanyLevelUp,
    Main,
    Profile,
    Garage,
    Shop,
    Jobs,
    Wash,
    OverlayAlert,
    UnlockNew,
    TutorialCompleteOutro,
    DrivePause,
    TestingIntro,
    TestingOutro,
    JobDisclaimer,
    Settings,
    FadeToBlackAlert,
    TruckFront3D,
    Count,
}

public enum eMissionDifficulty
{
    Easy,
    Medium,
    Challenging,
    Count,
}

public enum eCargoType
{
    TrailerBox,
    TrailerBoxRefrigerated,
    Dumper,
    OilTanker,
    Count,
}

public enum eTruckPaint
{
    Green,
    Red,
    Teal,
    Count,
}

/// <summary>Keys of the three cities. Players see <see cref="LocationDefinition.locationName"/> instead.</summary>
public enum eLocation
{
    Copenhagen,
    Aarhus,
    Kalisz,
    Count,
}

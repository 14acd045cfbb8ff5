using Streethaul.Shell;
using Streethaul.Ui;

namespace Streethaul.Content;

/// <summary>All screens, each with its template, its flags and the time in which it fades in.</summary>
public static class ScreenRecords
{
    const eUIFlags OnLoad = eUIFlags.InitOnGameLoad, OnDemand = eUIFlags.InitOnDemand, NoShield = eUIFlags.NoClickShield;

    static readonly (eUIType Type, Action<SceneObject> Fill, eUIFlags Flags, float FadeSeconds)[] screens =
    [
        (eUIType.GarageHud, GarageHudTemplate.Fill, OnLoad, 0.25f),
        (eUIType.IntroHud, IntroHudTemplate.Fill, OnLoad, 0.25f),
        (eUIType.MissionEnd, MissionEndTemplate.Fill, OnLoad, 0.25f),
        (eUIType.Main, MainTemplate.Fill, OnLoad | NoShield, 0.15f),
        (eUIType.Garage, GarageTemplate.Fill, OnLoad | NoShield, 0.15f),
        (eUIType.Jobs, JobsTemplate.Fill, OnDemand | NoShield, 0.15f),
        (eUIType.Settings, SettingsTemplate.Fill, OnLoad, 0.2f),
        (eUIType.Wash, WashTemplate.Fill, OnDemand, 0.2f),
        (eUIType.JobDisclaimer, NoticeTemplates.FillJobDisclaimer, OnDemand, 0.2f),
        (eUIType.TutorialCompleteOutro, NoticeTemplates.FillTutorialOutro, OnDemand, 0.2f),
        (eUIType.FadeToBlackAlert, AlertTemplates.FillFadeToBlack, OnDemand, 0.5f),
        (eUIType.DrivePause, DrivePauseTemplate.Fill, OnDemand, 0.15f),
        (eUIType.UnlockNew, NoticeTemplates.FillUnlocked, OnDemand, 0.15f),
        (eUIType.TestingIntro, NoticeTemplates.FillTestingIntro, OnDemand, 0.15f),
        (eUIType.TestingOutro, NoticeTemplates.FillTestingOutro, OnDemand, 0.15f),
        // The display of the drive must be there at once after a pause, because a key has no effect while a screen fades in.
        (eUIType.DriveHud, DriveHudTemplate.Fill, OnLoad, 0),
        // These don't fade: the first two have animations of their own, and the last one is empty.
        (eUIType.OverlayAlert, AlertTemplates.FillOverlayAlert, OnLoad | NoShield, 0),
        (eUIType.CompanyLevelUp, CompanyLevelUpTemplate.Fill, eUIFlags.Dynamic, 0),
        (eUIType.TruckFront3D, FillTruckFront, OnLoad, 0),
    ];

    public static readonly UIData Data = new()
    {
        Items = [.. screens.Select(s => new UIElementDefinition
        {
            Type = s.Type, Flags = s.Flags, TransitionDuration = s.FadeSeconds,
            TransitionType = s.FadeSeconds > 0 ? eTransitionType.Fade : eTransitionType.Custom,
        })],
        uiTemplates = [.. Enumerable.Range(0, (int)eUIType.Count).Select(type => TemplateOf((eUIType)type))],
    };

    /// <summary>The icons of cargo and rewards, in the order of the enums that they stand for.</summary>
    public static readonly TextureData Pictures = new()
    {
        cargoIcons =
        [
            Sprite.OfIcon(Icons.Parcel),
            Sprite.OfIcon(Icons.Snowflake),
            Sprite.OfIcon(Icons.Dumper),
            Sprite.OfIcon(Icons.Barrel)
        ],
        uiIcons = [Sprite.OfIcon(Icons.Truck), Sprite.OfIcon(Icons.Spray), Sprite.OfIcon(Icons.Marker)],
    };

    static Template? TemplateOf(eUIType type) =>
        Array.Find(screens, s => s.Type == type) is { Fill: { } fill } ? new Template(type.ToString(), fill) : null;

    static void FillTruckFront(SceneObject o)
    {
        o.Add<RectTransform>().Fill();
        o.Screen<UITruckFront3D, UITruckFront3DRefs>(static _ => { });
    }
}

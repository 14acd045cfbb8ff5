using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>
/// Shows the player's weapons in a row at the lower right. The player chooses one with a click, a number key or the shoulder buttons.
/// </summary>
static class WeaponPanel
{
    const float ButtonWidth = 88, ButtonHeight = 64, Gap = 8;
    const int Hand = 0xF0A4F;

    static readonly Template
        hide = Button("Put away", "LB", o => o.Icon(Hand, Anchor.Middle, 0, 8, 30)),
        revolver = Button(nameof(WeaponType.Revolver), "", GunPicture.Of(GunModels.Revolver)),
        tommyGun = Button(nameof(WeaponType.TommyGun), "RB", GunPicture.Of(GunModels.TommyGun));

    public static PlayerWeaponPresenter Add(SceneObject canvas)
    {
        const int places = 3;
        var row = canvas.Box("Weapons", Anchor.BottomRight, 16, 80, places * (ButtonWidth + Gap) - Gap, ButtonHeight);
        row.Add<LayoutGroup>(l =>
        {
            l.Columns = places;
            l.Spacing = new Vector2(Gap);
        });
        row.SetActive(false);
        var view = canvas.Add<PlayerSelectWeaponView>(v =>
        {
            v.panel = row.Transform;
            v.defaultWeaponButtonTemplate = hide;
            v.weaponButtonTemplateData[WeaponType.Revolver] = revolver;
            v.weaponButtonTemplateData[WeaponType.TommyGun] = tommyGun;
        });
        var presenter = canvas.Add<PlayerWeaponPresenter>(p => p.playerSelectWeaponView = view);
        // On an object of its own, the shoulder buttons also work while the player hides all panels.
        canvas.Scene.Create("Weapon steps").Add<WeaponSteps>(s => s.Weapons = presenter);
        return presenter;
    }

    /// <param name="shoulder">Name of the gamepad button that steps towards this end of the row.</param>
    static Template Button(string name, string shoulder, Action<SceneObject> addPicture) => new(name, o =>
    {
        o.Add<RectTransform>().Place(Anchor.TopLeft, 0, 0, ButtonWidth, ButtonHeight);
        o.Add<Image>(i =>
        {
            i.Color = Look.Panel;
            i.Cut = Look.ButtonCorner;
        });
        addPicture(o);
        var frame = o.Filling("Chosen").Add<Image>(i =>
        {
            i.Color = Look.Accent;
            i.Cut = Look.ButtonCorner;
            i.Border = 3;
            i.CatchesPointer = false;
        });
        o.KeyHint("", shoulder);
        var button = o.Add<Button>(b => b.IsNavigable = false);
        o.Add<WeaponButton>(w =>
        {
            w.button = button;
            w.overlay = frame;
        });
        o.Add<WeaponNumber>();
    });

    static Template Button(string name, string shoulder, Sprite picture) =>
        Button(name, shoulder, o => o.Box("Picture", Anchor.Middle, 0, 8, 72, 36).Add<Image>(i =>
        {
            i.Sprite = picture;
            i.Color = Look.Text;
            i.CatchesPointer = false;
        }));
}

/// <summary>Shows the number key of a weapon's button, which is its position in the row.</summary>
sealed class WeaponNumber : SceneComponent
{
    protected override void Wake()
    {
        var number = 1 + Transform.Parent!.Children.Count(other => other.Object.IsActive && other.SiblingIndex < Transform.SiblingIndex);
        Object.Child("Key")!.Get<KeyHint>()!.Key = number.ToString();
    }
}

/// <summary>Chooses the next or the previous weapon with a gamepad's shoulder buttons.</summary>
sealed class WeaponSteps : SceneComponent
{
    public PlayerWeaponPresenter Weapons { get; set; } = null!;

    protected override void EachFrame()
    {
        if (!Weapons.Enabled)
            return;
        if (Host.Input.WentDown(GamepadButton.LeftShoulder))
            Weapons.SelectNext(-1);
        if (Host.Input.WentDown(GamepadButton.RightShoulder))
            Weapons.SelectNext(1);
    }
}

using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>The buttons and messages that are shown during the game.</summary>
static class GameplayButtons
{
    public static SceneObject AddCanvas(Scene scene)
    {
        var canvas = scene.Create("Gameplay buttons");
        canvas.Add<RectTransform>(r => r.RootLayer = 4).Fill();
        return canvas;
    }

    /// <summary>Adds a line for messages in the upper middle. It is visible while it has a text.</summary>
    /// <param name="place">Number of the line, from 0 at the top.</param>
    public static Label AddNews(SceneObject canvas, int place = 0)
    {
        var panel = canvas.Panel("News", Anchor.Top, 0, 16 + 52 * place, 420, 46);
        panel.Get<Image>()!.CatchesPointer = false;
        var label = panel.Filling("Text").Write("", 20, null, false, Anchor.Middle);
        canvas.Add<ShownWithText>(s =>
        {
            s.Panel = panel;
            s.Text = label;
        });
        return label;
    }

    sealed class ShownWithText : SceneComponent
    {
        public SceneObject Panel = null!;
        public Label Text = null!;

        protected override void LateFrame() => Panel.SetActive(Text.Text != "");
    }

    /// <summary>
    /// Adds the buttons for getting into a car and out of it. Both have the same position, because only one of them is visible at a time.
    /// </summary>
    public static PlayerEnterCarStatePresenter AddCarButtons(SceneObject canvas)
    {
        var enter = AddCarButton(canvas, "Get in", Icons.SteeringWheel);
        var exit = AddCarButton(canvas, "Get out", Icons.Leave);
        var view = canvas.Add<InteractVehicleButtonsView>(v =>
        {
            v.enterCarButton = enter;
            v.exitCarButton = exit;
        });
        return canvas.Add<PlayerEnterCarStatePresenter>(p => p.carInteractButtonsView = view);
    }

    static Button AddCarButton(SceneObject canvas, string text, int icon)
    {
        var button = canvas.Button(text, text, icon, Anchor.Bottom, 0, 84, 170, 52, isMain: true);
        AddKey(button, "E");
        button.ShortcutButton = GamepadButton.South;
        button.IsNavigable = false;
        button.Object.SetActive(false);
        return button;
    }

    /// <summary>Shows the button's key on the right of its text.</summary>
    static SceneObject AddKey(Button button, string key) =>
        button.Object.Text(
            key,
            15,
            Anchor.Right,
            12, 0, 18, 20,
            Look.Dark,
            bold: true,
            align: Anchor.Middle,
            name: "Key").Object.Add<KeyHint>(h =>
        {
            h.Key = key;
            h.Button = "A";
        }).Object;

    /// <summary>
    /// Lets the keys of the buttons for cars and places count while the player hides all panels. Buttons that aren't drawn hear no keys.
    /// </summary>
    /// <param name="o">An object that stays active when the canvas is hidden.</param>
    public static void KeepKeys(SceneObject o, SceneObject canvas, PlayerEnterCarStatePresenter cars) => o.Add<KeysOfHiddenButtons>(k =>
    {
        k.Canvas = canvas;
        k.Cars = cars;
    });

    sealed class KeysOfHiddenButtons : SceneComponent
    {
        public SceneObject Canvas { get; set; } = null!;
        public PlayerEnterCarStatePresenter Cars { get; set; } = null!;

        /// <summary>Runs before the E key is handled, because the player may sit in a car after that.</summary>
        public override int Order => -10;

        protected override void EachFrame()
        {
            var usesGamepad = Host.Input.WentDown(GamepadButton.South);
            if (Canvas.IsActive || !usesGamepad && !Host.Input.WentDown(Key.E))
                return;
            if (Cars.PlayerStateModel.PlayerInteractCarState is PlayerInteractCarState.CloseToCar or PlayerInteractCarState.InCar)
            {
                if (usesGamepad) // the E key gets him into cars and out of them without a button
                    Cars.InteractCar();
            }
            else
                PlaceButton()?.Press();
        }

        Button? PlaceButton()
        {
            var places = Canvas.GetInChildren<WorldInteractView>(includeInactive: true);
            return places.FirstOrDefault(static place => place.Object.IsActive)?.worldButton.button;
        }
    }

    /// <summary>A button above a door, or above an item that can be taken.</summary>
    public static readonly Template OverPlace = new("Place button", static o =>
    {
        o.Add<RectTransform>(r => r.RootLayer = 4).Fill();
        var place = o.Box("Place", Anchor.Middle, 0, 0, 130, 44);
        var face = place.Button("Face", "Enter", 0, Anchor.Middle, 0, 0, 130, 44, isMain: true);
        face.IsNavigable = false;
        var hint = AddKey(face, "E");
        o.Add<LeavesKeyToCars>(l =>
        {
            l.Face = face;
            l.Hint = hint;
        });
        var button = place.Add<WorldButton>(b =>
        {
            b.button = face;
            b.buttonText = face.Caption();
        });
        o.Add<WorldInteractView>(v => v.worldButton = button);
    });

    /// <summary>
    /// Gives the button over a place its key, except while the player can get into a car or out of it. Otherwise, one press would do both.
    /// </summary>
    sealed class LeavesKeyToCars : SceneComponent
    {
        InteractVehicleButtonsView cars = null!;

        public Button Face = null!;
        public SceneObject Hint = null!;

        /// <summary>Runs before the key is handled, because that hides the car's button.</summary>
        public override int Order => -10;

        protected override void FirstFrame() => cars = Host.FindAll<InteractVehicleButtonsView>(includeInactive: true).First();

        protected override void EachFrame()
        {
            var hasKey = !cars.enterCarButton.Object.IsActive && !cars.exitCarButton.Object.IsActive;
            Face.ShortcutKey = hasKey ? Key.E : Key.None;
            Face.ShortcutButton = hasKey ? GamepadButton.South : null;
            Hint.SetActive(hasKey);
        }
    }
}

using Streethaul.Sim.Npc;
using Streethaul.Ui;

namespace Streethaul.Content;

/// <summary>Switches between giving orders to cars and to pedestrians, and changes the hints in the guide.</summary>
sealed class OrdersSwitch : SceneComponent
{
    public const string CarKeys = TownOrdersScene.MouseHint + "     Tab  people",
        CarButtons = TownOrdersScene.GamepadHint + "     X  people";
    const string PeopleKeys = "Click  a person, then a sign     Tab  cars",
        PeopleButtons = "A  a person, then a sign     X  cars";

    PathSelectorBase cars = null!, people = null!;
    KeyHint hint = null!;

    /// <param name="guide">The panel with the hints. At the start it shows those for cars.</param>
    public static void Add(SceneObject guide, PathSelectorBase cars, PathSelectorBase people) => guide.Add<OrdersSwitch>(p =>
    {
        p.cars = cars;
        p.people = people;
        p.hint = guide.GetInChildren<KeyHint>().Single();
    });

    protected override void EachFrame()
    {
        if (!Host.Input.WentDown(Key.Tab) && !Host.Input.WentDown(GamepadButton.West))
            return;
        var toPeople = cars.Enabled;
        cars.SwitchActiveState(!toPeople);
        people.SwitchActiveState(toPeople);
        if (toPeople)
            ChangeHint(CarKeys, PeopleKeys, CarButtons, PeopleButtons);
        else
            ChangeHint(PeopleKeys, CarKeys, PeopleButtons, CarButtons);
    }

    void ChangeHint(string oldKeys, string keys, string oldButtons, string buttons) => hint.Change(
        hint.Key.Replace(HintPanel.HighlightKeys(oldKeys), HintPanel.HighlightKeys(keys)),
        hint.Button.Replace(HintPanel.HighlightKeys(oldButtons), HintPanel.HighlightKeys(buttons)));
}

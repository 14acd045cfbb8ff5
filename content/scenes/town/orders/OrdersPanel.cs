using Streethaul.Sim.Npc;
using Streethaul.Ui;

namespace Streethaul.Content;

/// <summary>Changes between cars and people, and what the guide says of clicks.</summary>
sealed class OrdersPanel : SceneComponent
{
    public const string CarKeys = TownOrdersScene.Clicks + "     Tab  people", CarButtons = TownOrdersScene.Presses + "     X  people";
    const string PeopleKeys = "Click  a person, then a sign     Tab  cars",
        PeopleButtons = "A  a person, then a sign     X  cars";

    PathSelectorBase cars = null!, people = null!;
    KeyHint hint = null!;

    /// <param name="guide">Says what can be done with cars.</param>
    public static void Add(SceneObject guide, PathSelectorBase cars, PathSelectorBase people) => guide.Add<OrdersPanel>(p =>
    {
        p.cars = cars;
        p.people = people;
        p.hint = guide.GetInChildren<KeyHint>().Single();
    });

    protected override void EachFrame()
    {
        if (!Host.Input.WentDown(Key.Tab) && !Host.Input.WentDown(GamepadButton.West))
            return;
        bool toPeople = cars.Enabled;
        cars.SwitchActiveState(!toPeople);
        people.SwitchActiveState(toPeople);
        if (toPeople)
            ChangeHint(CarKeys, PeopleKeys, CarButtons, PeopleButtons);
        else
            ChangeHint(PeopleKeys, CarKeys, PeopleButtons, CarButtons);
    }

    void ChangeHint(string oldKeys, string keys, string oldButtons, string buttons) => hint.Change(
        hint.Key.Replace(HintPanel.Mark(oldKeys), HintPanel.Mark(keys)),
        hint.Button.Replace(HintPanel.Mark(oldButtons), HintPanel.Mark(buttons)));
}

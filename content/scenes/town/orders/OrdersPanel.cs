using Streethaul.Sim;
using Streethaul.Sim.Npc;
using Streethaul.Ui;

namespace Streethaul.Content;

/// <summary>Changes between cars and people, and what the guide says of clicks.</summary>
sealed class OrdersPanel : SceneComponent
{
    public const string Cars = "Click  a car, then a place on the road     Tab  people";
    const string People = "Click  somebody on foot, then a sign     Tab  cars";

    PathSelectorBase cars = null!, people = null!;
    KeyHint hint = null!;

    /// <param name="guide">Says what can be done with cars.</param>
    public static void Add(SceneObject guide, PathSelectorBase cars, PathSelectorBase people) => guide.Add<OrdersPanel>(p =>
    {
        (p.cars, p.people) = (cars, people);
        p.hint = guide.GetInChildren<KeyHint>().Single();
    });

    protected override void EachFrame()
    {
        if (!InputExtension.GetKeyDown(Key.Tab)) return;
        bool toPeople = cars.Enabled;
        cars.SwitchActiveState(!toPeople);
        people.SwitchActiveState(toPeople);
        var (old, now) = toPeople ? (Cars, People) : (People, Cars);
        hint.Key = hint.Key.Replace(HintPanel.Mark(old), HintPanel.Mark(now));
        hint.Get<Label>()!.Text = hint.Key;
    }
}

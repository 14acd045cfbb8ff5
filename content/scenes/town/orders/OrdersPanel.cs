using Streethaul.Sim;
using Streethaul.Sim.Npc;

namespace Streethaul.Content;

/// <summary>Says what clicks and keys do, and changes between cars and people.</summary>
sealed class OrdersPanel : SceneComponent
{
    const string Cars = "Click|a car, then a place on the road|Tab|people|W A S D|fly",
        People = "Click|somebody on foot, then a sign|Tab|cars|W A S D|fly";

    PathSelectorBase cars = null!, people = null!;
    Label hints = null!;

    public static void Add(Scene scene, PathSelectorBase cars, PathSelectorBase people)
    {
        var screen = scene.Create("Orders screen");
        screen.Add<RectTransform>(r => r.RootLayer = 1).Fill(); // above the signs
        var panel = screen.Panel("Hints", Anchor.Bottom, 0, 20, 760, 44);
        var hints = panel.Filling("Text").Write(Marked(Cars), 19, null, false, Anchor.Middle);
        panel.Add<OrdersPanel>(p => (p.cars, p.people, p.hints) = (cars, people, hints));
    }

    protected override void EachFrame()
    {
        if (!InputExtension.GetKeyDown(Key.Tab)) return;
        bool toPeople = cars.Enabled;
        cars.SwitchActiveState(!toPeople);
        people.SwitchActiveState(toPeople);
        hints.Text = Marked(toPeople ? People : Cars);
    }

    /// <summary>Every other part is a key.</summary>
    static string Marked(string parts) =>
        string.Join("  ", parts.Split('|').Select((part, i) => i % 2 == 0 ? $"{(i > 0 ? "    " : "")}<color=yellow><b>{part}</b></color>" : part));
}

using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Samples.Level;

namespace Streethaul.Content.Samples;

/// <summary>Gives the player money for every crate that is taken, and saves it for the next game.</summary>
sealed class Money : SceneComponent
{
    const int MoneyInCrate = 100;

    readonly PersistData data = new() { Name = "Player" };
    readonly HashSet<Entity> paid = [];
    DataSaver saver = null!;
    Label label = null!;
    Query taken = null!;

    protected override void Wake()
    {
        saver = Object.Add<DataSaver>(s =>
        {
            s.persisterName = "Samples";
            s.objectsToPersist = [data];
        });
        var root = Object.Scene.Create("Money");
        root.Add<RectTransform>(r => r.RootLayer = 4).Fill();
        var panel = root.Panel("Panel", Anchor.TopRight, 16, 16, 130, 46);
        panel.Icon(Icons.Cash, Anchor.Left, 12, 0, 26, Look.Accent);
        label = panel.Text("", 20, Anchor.Right, 14, 0, 80, 30, bold: true);
        taken = DefaultWorldHolder.Of(Host).Entities.Query().All<ItemComponent, ItemTakenTag>();
    }

    protected override void EachFrame()
    {
        if (!taken.IsEmpty)
            foreach (var item in taken.ToArray())
                if (paid.Add(item))
                    Earn(MoneyInCrate);
        label.SetText(data.MoneyValue.ToString());
    }

    void Earn(int money)
    {
        data.ChangeMoney(money);
        saver.Change();
    }
}

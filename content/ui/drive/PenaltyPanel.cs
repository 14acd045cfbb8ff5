using Streethaul.Ui;

namespace Streethaul.Content;

/// <summary>A drawing of a phone, the part of the reward that is left, and below them the message after a collision.</summary>
static class PenaltyPanel
{
    public static void Add(SceneObject o)
    {
        var panel = o.Panel("Reward", Anchor.TopLeft, 16, 16, 264, 60);
        var phone = panel.Box("Phone", Anchor.Left, 6, 0, 44, 44);
        phone.Get<RectTransform>()!.Pivot = Anchor.Middle;
        phone.Get<RectTransform>()!.AnchoredPosition = new Vector2(28, 0);
        phone.Icon(Icons.Phone, Anchor.Middle, 0, 0, 34);
        var screen = phone.Icon(Icons.Warning, Anchor.Middle, 0, 0, 18, Look.Bad).Object.Add<CanvasGroup>(g => g.Alpha = 0);
        var reward = panel.Text("", 20, Anchor.TopLeft, 56, 6, 128, 28, bold: true);
        panel.Text("Payment", 16, Anchor.TopRight, 12, 7, 64, 28, Look.Quiet);
        var back = panel.Panel("Bar", Anchor.TopLeft, 56, 38, 196, 10, Look.BarBack, 3);
        var fill = back.Panel("Fill", Anchor.Left, 0, 0, 196, 10, Look.SoftGood, 3);

        var room = o.Box("Message", Anchor.TopLeft, 16, 84, 264, 84);
        var message = room.Panel("Panel", Anchor.TopLeft, 0, 0, 264, 84);
        message.Edge(Look.Bad, 4, 0);
        var text = message.Text("", 19, Anchor.TopLeft, 16, 6, 244, 74, align: Anchor.TopLeft);
        text.FirstLineColor = Look.Text;
        text.LineHeight = 1.27f;
        foreach (var image in panel.GetInChildren<Image>(true).Concat(message.GetInChildren<Image>(true)))
            image.CatchesPointer = false;
        panel.Add<PenaltyHUDController>(c =>
        {
            c.rewardFillRect = fill.Get<RectTransform>()!;
            c.rewardText = reward;
            c.phoneScreen = screen;
            c.phoneTransform = phone.Get<RectTransform>()!;
            c.messageText = text;
            c.messageCanvas = message.Add<CanvasGroup>();
            c.messageTransform = message.Get<RectTransform>()!;
        });
    }
}

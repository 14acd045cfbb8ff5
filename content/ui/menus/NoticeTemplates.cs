using Streethaul.Ui;

namespace Streethaul.Content;

/// <summary>The dialogs that show a message and wait for a button. They look alike, with that button in the lower right corner.</summary>
static class NoticeTemplates
{
    public static void FillJobDisclaimer(SceneObject o)
    {
        var panel = Panel(o, "Before you drive", """
            The city is built from real map data, so streets may differ
            from what you know. Mind the traffic and people on foot.
            Follow the GPS to the pickup point, take the trailer and
            deliver it before the deadline. Collisions cost money.
            """);
        var confirm = MainButton(panel, "Let's go", Icons.Truck);
        confirm.GoesBack = false;
        var back = panel.Button("Back", "Back", Icons.Back, Anchor.BottomLeft, 40, 28, 140, 56);
        back.GoesBack = true;
        var key = panel.Text("", 16, Anchor.BottomRight, 254, 28, 200, 56, Look.Quiet);
        key.Object.Add<KeyHint>(h =>
        {
            h.Key = "Enter";
            h.Button = "A";
        });
        o.Screen<UIJobDisclaimer, UIJobDisclaimerRefs>(r =>
        {
            r.buttonConfirm = confirm;
            r.buttonBack = back;
        });
    }

    public static void FillTutorialOutro(SceneObject o)
    {
        var panel = Panel(o, "Your company is running", """
            You know the ropes: jobs, washing, paint and new cities.
            The rest is up to you. Better jobs come with every level.
            Your next job is waiting.
            """);
        var (chat, form) = LinkButtons(panel);
        var close = MainButton(panel, "Continue", Icons.Play);
        o.Screen<UITutorialCompleteOutro, UITutorialCompleteOutroRefs>(r =>
        {
            r.buttonClose = close;
            r.buttonLinkToChat = chat;
            r.buttonLinkToForm = form;
        });
    }

    public static void FillTestingOutro(SceneObject o)
    {
        var panel = Panel(o, "Thank you for testing", "Tell us what you liked and what you missed.");
        var (chat, form) = LinkButtons(panel);
        var exit = MainButton(panel, "Close", Icons.Cross);
        o.Screen<UITestingOutro, UITestingOutroRefs>(r =>
        {
            r.tmp_textHeadline = Headline(panel);
            r.tmp_textInfo = Info(panel);
            r.buttonExit = exit;
            r.buttonLinkToChat = chat;
            r.buttonLinkToForm = form;
        });
    }

    public static void FillTestingIntro(SceneObject o)
    {
        o.Add<RectTransform>().Fill();
        o.Backdrop();
        var intro = o.Filling("Intro");
        var quality = o.Filling("Quality");
        var first = Board(intro, "Welcome, tester", "You are among the first to drive here. Some things will break: please tell us.");
        var second = Board(quality, "Graphics", "We picked a graphics quality for your machine: ");
        var next = MainButton(first, "Continue", Icons.Play);
        var close = MainButton(second, "Let's go", Icons.Truck);
        var introGroup = intro.Add<CanvasGroup>();
        var qualityGroup = quality.Add<CanvasGroup>();
        qualityGroup.SetVisible(false);
        o.Screen<UITestingIntro, UITestingIntroRefs>(r =>
        {
            r.tmp_textHeadline = Headline(first);
            r.tmp_textInfo = Info(first);
            r.qualityMessageLabel = Info(second);
            r.buttonIntroConfirm = next;
            r.buttonQualityConfirm = close;
            r.Intro = introGroup;
            r.QualityMessage = qualityGroup;
        });
    }

    public static void FillUnlocked(SceneObject o)
    {
        var panel = Panel(o, "", "");
        var header = Headline(panel);
        var thumbnail = panel.Icon(Icons.Star, Anchor.TopLeft, 40, 40, 96);
        var details = Info(panel);
        header.Rect.Place(Anchor.TopLeft, 160, 36, 440, 44);
        details.Rect.Place(Anchor.TopLeft, 160, 92, 440, 90);
        var next = MainButton(panel, "Continue", Icons.Play);
        o.Screen<UIUnlockedNew, UIUnlockedNewRefs>(r =>
        {
            r.tmp_textUnlockedTitle = header;
            r.tmp_textUnlockedDetails = details;
            r.imageUnlockedThumbnail = thumbnail;
            r.buttonContinue = next;
            r.canvasGroupHeader = header.Object.Add<CanvasGroup>();
            r.canvasGroupThumbnail = thumbnail.Object.Add<CanvasGroup>();
            r.canvasGroupUnlockedDetails = details.Object.Add<CanvasGroup>();
            r.canvasGroupContinue = next.Object.Add<CanvasGroup>();
        });
    }

    static SceneObject Panel(SceneObject o, string headline, string text)
    {
        o.Add<RectTransform>().Fill();
        o.Backdrop();
        return Board(o, headline, text);
    }

    static SceneObject Board(SceneObject o, string headline, string text)
    {
        var panel = o.Panel("Panel", Anchor.Middle, 0, 0, 640, 340);
        panel.Edge(Look.Accent);
        panel.Text(headline, 34, Anchor.TopLeft, 40, 30, 560, 44, bold: true, name: "Headline");
        var info = panel.Text(text, 20, Anchor.TopLeft, 40, 88, 560, 150, align: Anchor.TopLeft, name: "Info");
        info.LineHeight = 1.5f;
        info.Wraps = true;
        return panel;
    }

    static Label Headline(SceneObject panel) => panel.Child("Headline")!.Get<Label>()!;
    static Label Info(SceneObject panel) => panel.Child("Info")!.Get<Label>()!;

    static Button MainButton(SceneObject panel, string text, int icon)
    {
        var button = panel.Button("Confirm", text, icon, Anchor.BottomRight, 40, 28, 200, 56, 22, isMain: true);
        button.HasFirstFocus = true;
        button.GoesBack = true;
        return button;
    }

    static (Button Chat, Button Form) LinkButtons(SceneObject panel) =>
        (
            panel.IconButton("Chat", Icons.Chat, Anchor.BottomLeft, 40, 28, 56, 56),
            panel.IconButton("Form", Icons.Form, Anchor.BottomLeft, 104, 28, 56, 56));
}

/*
 * Fills a row with page buttons and reports the page of the one clicked. PagePanel.Init empties
 * the row, creates a view per page and stores the page number in it, and the click handler reads
 * the number back from the view it receives.
 */
using System.Globalization;

namespace Streethaul.Sim.Samples.Demos;

public sealed class PageButtonView : ViewButtonElementBase<PageButtonView>
{
    public Label? indexText;

    public int Page { get; private set; }

    public void Init(int page, Sprite? sprite)
    {
        if (indexText is not null)
            indexText.Text = page.ToString(CultureInfo.InvariantCulture);
        Page = page;
        Init(sprite);
    }
}

/// <summary>A row with a button for each page of tiles.</summary>
public sealed class PagePanel : SceneComponent
{
    /// <summary>Makes a button with a <see cref="PageButtonView"/>.</summary>
    public Template pageTemplate = null!;
    public Transform pageParent = null!;

    public event Action<int> OnPageClicked = delegate { };

    public void Init(int pageCount)
    {
        Clear();
        // Pages count from zero: a pageCount of 3 gives 0, 1 and 2, and 0 leaves the row empty.
        for (var page = 0; page < pageCount; page++)
        {
            var view = Object.Scene.Create(pageTemplate, pageParent.Object).Get<PageButtonView>()!;
            view.Init(page, null);
            view.OnClicked += clicked => OnPageClicked(clicked.Page);
        }
    }

    public void Clear() => pageParent.DestroyChildren();
}

/*
 * Builds the tile buttons of a page and keeps them in two dictionaries, by type and by type with
 * variant, so that SetVariant can find them. Populate discards the old buttons before it adds new
 * ones. A click on a variant only raises OnVariantSelected; the main button changes when
 * SetVariant is called. At most one variant list is open at a time, tracked by
 * previousSelectedPopup.
 */
namespace Streethaul.Sim.Samples.Demos;

/// <summary>A button for each type of tile on a page. If a type has several variants, a second button opens a list of them.</summary>
public sealed class TileGridView : SceneComponent
{
    public Transform gridParent = null!;

    /// <summary>Makes a button with a <see cref="TileGridViewElement"/>.</summary>
    public Template elementTemplate = null!;

    /// <summary>Makes a button with a <see cref="PreviewTileGridViewElement"/>.</summary>
    public Template variantTemplate = null!;

    public TileGridViewIconData tileGridViewIconData = new();

    readonly Dictionary<TemplateType, TileGridViewElement> tileViewBinding = [];
    readonly Dictionary<int, PreviewTileGridViewElement> variantViewBinding = [];
    /// <summary>
    /// May still refer to an element whose list SetVariant has closed. DisablePopup then closes it
    /// again, which changes nothing.
    /// </summary>
    TileGridViewElement? previousSelectedPopup;

    /// <summary>Raised with the id of the tile that the button shows.</summary>
    public event Action<int> OnTileSelected = delegate { };
    public event Action<TemplateType, int> OnVariantSelected = delegate { };
    public event Action OnVariantPopupOpened = delegate { };

    public void Populate(IReadOnlyList<TemplateData>? templates)
    {
        Clear();
        foreach (var data in templates ?? [])
            Add(data);
    }

    public void Clear()
    {
        gridParent.DestroyChildren();
        // Stale entries would refer to destroyed buttons, and adding the same type again would
        // throw.
        tileViewBinding.Clear();
        variantViewBinding.Clear();
        previousSelectedPopup = null;
    }

    void Add(TemplateData data)
    {
        // Needs at least one variant. Its type becomes the key, so a type may occur only once in
        // the templates.
        var first = data.Variants[0];
        var element = Object.Scene.Create(elementTemplate, gridParent.Object).Get<TileGridViewElement>()!;
        element.OnClicked += TileView_OnClicked;
        element.SwitchPopupButton(data.HasVariants);
        tileViewBinding.Add(first.TemplateType, element);
        if (data.HasVariants)
            AddVariants(element, data);
        else
            UpdateTileView(element, first);
        element.SwitchPopup(false);
    }

    void AddVariants(TileGridViewElement element, TemplateData data)
    {
        element.OnPopupButtonClicked += TileView_OnPopupButtonClicked;
        // Runs backwards: three variants are created in the order 2, 1, 0. If several are
        // Selected, the one with the lowest index is shown.
        for (var i = data.Variants.Count - 1; i >= 0; i--)
        {
            // The handler needs its own copy, because a for loop has a single i for all passes,
            // and it is -1 once the loop ends.
            var index = i;
            var variant = data.Variants[i];
            var view = Object.Scene.Create(variantTemplate, element.VariantPopupPanel.Object).Get<PreviewTileGridViewElement>()!;
            view.OnClicked += _ => OnVariantSelected(variant.TemplateType, index);
            view.Initialize(variant.ID, tileGridViewIconData.GetIcon(variant.Object.Name));
            if (variant.Selected)
                UpdateTileView(element, variant);
            variantViewBinding.Add(GetKey(data.Variants[0].TemplateType, index), view);
        }
    }

    public void UpdateTileView(TileGridViewElement element, RuntimeRoadTile template) =>
        element.Initialize(template.ID, tileGridViewIconData.GetIcon(template.Object.Name));

    /// <summary>
    /// Copies the variant's id and icon to the main button, so its next click reports that variant.
    /// Throws if the type isn't on the page or has no variant buttons.
    /// </summary>
    public void SetVariant(TemplateType type, int variant)
    {
        var element = tileViewBinding[type];
        var selected = variantViewBinding[GetKey(type, variant)];
        element.Initialize(selected.ID, selected.Icon);
        element.SwitchPopupButton(true);
        element.SwitchPopup(false);
    }

    /// <summary>
    /// Type 3 with variant 2 gives 302. Keys are unique only while variants stay below 100, since
    /// type 3 with variant 100 would equal type 4 with variant 0.
    /// </summary>
    static int GetKey(TemplateType type, int variant) => variant + 100 * (int)type;

    void TileView_OnClicked(TileGridViewElement element)
    {
        DisablePopup();
        OnTileSelected(element.ID);
    }

    void TileView_OnPopupButtonClicked(TileGridViewElement element)
    {
        DisablePopup();
        previousSelectedPopup = element;
        element.SwitchPopupButton(false);
        element.SwitchPopup(true);
        OnVariantPopupOpened();
    }

    void DisablePopup()
    {
        if (previousSelectedPopup is not { } open)
            return;
        open.SwitchPopupButton(true);
        open.SwitchPopup(false);
        previousSelectedPopup = null;
    }
}

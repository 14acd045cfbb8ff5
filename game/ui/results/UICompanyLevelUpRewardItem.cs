namespace Streethaul.Ui;

/// <summary>A list row for something that a new level unlocks.</summary>
public sealed class UICompanyLevelUpRewardItem : TweeningSceneComponent
{
    public Image rewardIcon = null!;
    public Label rewardCategoryText = null!, rewardNameText = null!;
    public CanvasGroup canvasGroup = null!;

    /// <summary>The icon of garage operations, and the icon of everything else that has none of its own.</summary>
    public List<Sprite> sprites = [];

    public void Initialize(eReward rewardCategory, string category, string name)
    {
        canvasGroup.Alpha = 0;
        Object.SetActive(true);
        rewardIcon.Sprite = SpriteFromRewardCategory(rewardCategory);
        rewardCategoryText.Text = category;
        rewardNameText.Text = name;
    }

    public Sprite? SpriteFromRewardCategory(eReward rewardCategory) => rewardCategory switch
    {
        eReward.Location => TextureData.Texture_GetIconSprite(eIconType.LocationIcon),
        eReward.GarageOperationUnlock => sprites[0],
        _ => sprites[1],
    };

    public void FadeIn(float duration, float delay) => TweenAlphaCanvas(canvasGroup, 1, duration, delay);
}

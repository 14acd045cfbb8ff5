namespace Streethaul.Shell;

/// <summary>The effects and the frame rate of a graphics level.</summary>
public sealed record QualityLevel(
    string name, int fps, bool universalBlurToggle_truck = false, bool universalBlurToggle_garage = false,
    bool customPostProcessRenderFeatureToggle = false, bool gradingToggle = false, bool vignetteToggle = false,
    bool outlineToggle = false, bool chromaticAbberationToggle = false, bool speedStreaksToggle = false);

/// <summary>
/// Applies a graphics level to the screen effects of the drive and the garage, to the frame rate, and to the distance up to which the city
/// is shown.
/// </summary>
public sealed class GameQualityOperations(Game game) : IQualityLevels
{
    public static readonly QualityLevel[] qualityLevels =
    [
        new("Lowest", 30),
        new("Low", 30, customPostProcessRenderFeatureToggle: true, gradingToggle: true),
        new("Medium", 45, universalBlurToggle_garage: true, customPostProcessRenderFeatureToggle: true, gradingToggle: true,
            vignetteToggle: true, outlineToggle: true, speedStreaksToggle: true),
        new("High", 60, universalBlurToggle_truck: true, universalBlurToggle_garage: true, customPostProcessRenderFeatureToggle: true,
            gradingToggle: true, vignetteToggle: true, outlineToggle: true, chromaticAbberationToggle: true, speedStreaksToggle: true),
    ];

    /// <summary>The name of the player's choice for this machine. The company isn't saved for the sake of a setting.</summary>
    const string ChosenLevel = "Graphics level";

    public event Action<int>? OnQualityLevelChanged;

    GraphicsSettings Graphics => GraphicsSettings.Of(game.Host);

    public void Initialize()
    {
        var isChosen = int.TryParse(Preferences.Of(game.Host)[ChosenLevel], out var chosen);
        ChangeQuality(isChosen ? chosen : game.Player.playerCoreData.qualityLevel);
    }

    public void ChangeQuality(int qualityLevel)
    {
        if (qualityLevel < 0 || qualityLevel >= qualityLevels.Length)
            return;
        // A level from the command line is used for this run only, and isn't saved.
        if (Graphics.IsFixed)
            qualityLevel = Graphics.Quality;
        else
            Choose(qualityLevel);
        var level = qualityLevels[qualityLevel];
        SetFPSByQuality(level);
        ToggleUniversalBlur(level.universalBlurToggle_truck, level.universalBlurToggle_garage);
        TogglePostProcessingEffects(level);
        TogglePostProcessingRenderFeature(level);
        AdjustSceneSpecificQuality();
        OnQualityLevelChanged?.Invoke(qualityLevel);
    }

    void Choose(int level)
    {
        // At the start, this may be the company's own level. Then nobody has chosen one for this machine.
        if (level != game.Player.playerCoreData.qualityLevel)
            Preferences.Of(game.Host)[ChosenLevel] = $"{level}";
        game.Player.playerCoreData.qualityLevel = Graphics.Quality = level;
    }

    public void SetFPSByQuality(QualityLevel level) => Graphics.TargetFrameRate = level.fps;

    public void ToggleUniversalBlur(bool truck, bool garage)
    {
        game.mainRendererData_truck.CanBlur = truck;
        game.mainRendererData_garage.CanBlur = garage;
    }

    public void TogglePostProcessingEffects(QualityLevel level)
    {
        foreach (var effects in (ScreenEffects[])[game.mainRendererData_truck, game.mainRendererData_garage])
        {
            effects.Grading = level.gradingToggle;
            effects.Vignette = level.vignetteToggle;
            effects.Outline = level.outlineToggle;
            effects.ChromaticAberration = level.chromaticAbberationToggle;
            effects.Streaks = level.speedStreaksToggle;
        }
    }

    public void TogglePostProcessingRenderFeature(QualityLevel level) =>
        game.mainRendererData_truck.IsOn = game.mainRendererData_garage.IsOn = level.customPostProcessRenderFeatureToggle;

    /// <summary>Switches the finer blur of the current scene on if the level blurs there, and otherwise off.</summary>
    public void AdjustSceneSpecificQuality()
    {
        if (game.Player is not { playerCoreData.isInitialized: true })
            return;
        var level = qualityLevels[Graphics.Quality];
        if (Helpers.IsCurrentScene(GameScene.Vaduv))
            game.mainRendererData_truck.BlursFinely = level.universalBlurToggle_truck;
        if (Helpers.IsCurrentScene(GameScene.Garage))
            game.mainRendererData_garage.BlursFinely = level.universalBlurToggle_garage;
    }

    public void Dispose() => game.mainRendererData_truck.BlursFinely = game.mainRendererData_garage.BlursFinely = true;

    public string[] GetLevelNames() => GraphicsSettings.LevelNames;

    /// <summary>The level that suits this machine, as the engine determined at the start.</summary>
    public int GetDefaultQualityTier() => Graphics.Recommended;

    public static float GetTileDistanceWithQualityMultiplier(float distance) => TileConfiguration.Reach(distance);
    public static int GetTilePerFrameCheckValueWithQualityMultiplier(int count) => TileConfiguration.Count(count);
}

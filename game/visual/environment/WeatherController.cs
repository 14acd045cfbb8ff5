namespace Streethaul.Visual;

/// <summary>Holds the current weather, changes it now and then, and tells its listeners.</summary>
public sealed class WeatherController : SceneComponent
{
    /// <summary>If <paramref name="instant"/> is true, the light changes at once, otherwise gradually.</summary>
    public delegate void OnWeatherChange(WeatherParameters parameters, bool instant);

    public bool useRandomWeather;
    public float randomWeather_checkEverySeconds = 100;
    public WeatherRenderingData _parameters = new();

    /// <summary>The weather that <see cref="TestWeatherChange"/> selects.</summary>
    public WeatherType debugWeatherType;

    OrderedDictionary<WeatherType, float> weatherChances = [];
    float sinceCheck;

    /// <summary>The listeners of one running game.</summary>
    sealed class Listeners
    {
        public OnWeatherChange? Change;
    }

    static Listeners Current => Host.Current!.ServiceOrNew<Listeners>();

    public static event OnWeatherChange weatherChange
    {
        add => Current.Change += value;
        remove => Current.Change -= value;
    }

    public WeatherType currentWeatherType { get; private set; } = WeatherType.Clear;

    protected override void Wake() => _parameters.GetChances(out weatherChances);

    /// <summary>Announces the current weather once more, for those who didn't listen when it came.</summary>
    public void InitializeWeather() => Announce(instant: true);

    protected override void EachFrame()
    {
        if (!useRandomWeather)
            return;
        sinceCheck += Host.Time.Delta;
        if (sinceCheck <= randomWeather_checkEverySeconds)
            return;
        sinceCheck = 0;
        AttemptWeatherCheck();
    }

    public void AttemptWeatherCheck() => WeatherCheck(Helpers.ThreadSafeRandom(0f, 1f));

    /// <summary>Changes to the first other weather whose chance is at least <paramref name="draw"/>. Usually there is none.</summary>
    public void WeatherCheck(float draw)
    {
        foreach (var (type, chance) in weatherChances)
        {
            if (chance < draw || type == currentWeatherType)
                continue;
            Log.Info($"[WeatherController] Changing weather to : {type}");
            ChangeTo(type, instant: false);
            return;
        }
    }

    /// <summary>Selects <see cref="debugWeatherType"/>. The next random change comes after a whole interval at the earliest.</summary>
    public void TestWeatherChange()
    {
        sinceCheck = 0;
        ChangeTo(debugWeatherType, instant: false);
    }

    public void CycleWeather() => ChangeTo((WeatherType)(((int)currentWeatherType + 1) % (int)WeatherType.Count), instant: false);

    public void ChangeTo(WeatherType type, bool instant)
    {
        currentWeatherType = type;
        Announce(instant);
    }

    void Announce(bool instant)
    {
        if (_parameters.GetParameters(currentWeatherType) is { } parameters)
            Current.Change?.Invoke(parameters, instant);
    }
}

/// <summary>Reacts when one type of weather begins, and when any other does.</summary>
public sealed class OnWeatherChange : SceneComponent
{
    public WeatherType type;
    public Action? onWeatherTypeMatch, onWeatherTypeMismatch;
    public Action<float>? onWeatherTypeMatch_Strength;

    protected override void TurnedOn() => WeatherController.weatherChange += OnNewWeather;
    protected override void TurnedOff() => WeatherController.weatherChange -= OnNewWeather;

    public void OnNewWeather(WeatherParameters parameters, bool instant)
    {
        if (parameters.weatherType != type)
        {
            onWeatherTypeMismatch?.Invoke();
            return;
        }
        onWeatherTypeMatch?.Invoke();
        onWeatherTypeMatch_Strength?.Invoke(parameters.weatherStrength);
    }
}

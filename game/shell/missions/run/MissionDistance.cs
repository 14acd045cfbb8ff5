using System.Numerics;
using System.Text;

namespace Streethaul.Shell;

/// <summary>The straight-line distance to the next destination, as a number and on the screen.</summary>
public sealed class MissionDistance
{
    const float UpdateSeconds = 0.33f;
    const float MaxShownMetres = 10000; // for all values but the first
    const string prefixBold = "<b>", suffixBold = "<br><size=22>DIST. M</size></b>";

    readonly Transform movingTransform;
    readonly Label? distanceText;
    readonly StringBuilder distanceBuilder = new(64);
    Vector3 toPoint;
    bool distanceStarted;
    float sinceUpdate;

    public MissionDistance(Transform movingTransform, Label? distanceText)
    {
        this.movingTransform = movingTransform;
        this.distanceText = distanceText;
        distanceText?.Object.SetActive(false);
    }

    public float remainingMeters { get; private set; }

    public void Start(Vector3 toPoint)
    {
        this.toPoint = toPoint;
        sinceUpdate = 0;
        distanceStarted = true;
        distanceText?.Object.SetActive(true);
        Show(Measure());
    }

    public void Update(float seconds)
    {
        if (!distanceStarted)
            return;
        sinceUpdate += seconds;
        if (sinceUpdate <= UpdateSeconds)
            return;
        sinceUpdate = 0;
        Show(Math.Min(Measure(), MaxShownMetres));
    }

    float Measure() => MathF.Ceiling(Vector3.Distance(movingTransform.Position, toPoint));

    void Show(float metres)
    {
        remainingMeters = Game.Instance.Player.playerCacheData.remainingMeters = metres;
        distanceBuilder.Clear().Append(prefixBold).Append((int)metres).Append(suffixBold);
        distanceText?.SetText(distanceBuilder);
    }
}

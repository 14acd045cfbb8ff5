/*
 * Writes the remaining distance as text and turns an arrow by the angle in the player cache,
 * either at intervals through Update or at once through Show.
 */
using System.Text;

namespace Streethaul.Ui;

/// <summary>Shows the distance and the direction to the job's next point.</summary>
public sealed class DestinationDisplay(Label text, RectTransform arrow)
{
    const string DISTANCE_APPEND_TEXT_KM = "<size=20>km</size>", DISTANCE_APPEND_TEXT_M = "<size=20>m</size>";

    public float checkInterval = 1;

    readonly StringBuilder distanceBuilder = new();
    float sinceCheck;

    public void Update(float seconds, PlayerCacheData cache)
    {
        sinceCheck += seconds;
        // The comparison lets equality wait, so an interval of 0 still refreshes in each frame
        // that takes time.
        if (sinceCheck <= checkInterval)
            return;
        sinceCheck = 0;
        Show(cache);
    }

    public void Show(PlayerCacheData cache)
    {
        UpdateDistanceText((int)MathF.Ceiling(cache.remainingMeters));
        arrow.Rotation = cache.destinationPointerZangle;
    }

    void UpdateDistanceText(int metres)
    {
        distanceBuilder.Clear();
        // Exactly 1000 stays "1000m". Above that, integer division cuts off instead of rounding:
        // 1999 gives 1 and 9, so "1.9km".
        if (metres > 1000)
            distanceBuilder.Append(metres / 1000).Append('.').Append(metres % 1000 / 100).Append(DISTANCE_APPEND_TEXT_KM);
        else
            distanceBuilder.Append(metres).Append(DISTANCE_APPEND_TEXT_M);
        text.SetText(distanceBuilder);
    }
}

namespace Streethaul.Sim.Culling;

/// <summary>
/// Up to the first distance an entity exists, up to the second it is visible; both in metres. The second is never larger than the first, so
/// setting one may change the other.
/// </summary>
struct CullRange(float max, float visible)
{
    public static readonly CullRange Usual = new(65, 26);

    float max = max, visible = visible;

    public float Max
    {
        readonly get => max;
        set
        {
            max = value;
            visible = Math.Min(visible, value);
        }
    }

    public float Visible
    {
        readonly get => visible;
        set
        {
            visible = value;
            max = Math.Max(max, value);
        }
    }
}

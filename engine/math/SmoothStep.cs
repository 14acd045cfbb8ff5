namespace Streethaul.Engine;

public static class SmoothStep
{
    /// <summary>Turns a share that grows evenly from 0 to 1 into one that starts and ends gently.</summary>
    public static float Of(float share) => share * share * (3 - 2 * share);
}

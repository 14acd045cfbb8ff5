namespace Streethaul.Content;

/// <summary>Moves its object from corner to corner, again and again.</summary>
sealed class RoundTrip : SceneComponent
{
    public float speed = 12; // m/s
    public readonly List<Vector3> course = [];
    int next;

    protected override void EachFrame()
    {
        var offset = course[next] - Transform.Position;
        var step = speed * Host.Time.Delta;
        if (offset.Length() <= step)
            next = (next + 1) % course.Count;
        else
            Transform.Position += offset.Normalized() * step;
    }
}

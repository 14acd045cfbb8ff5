namespace Streethaul.Content;

/// <summary>Shows meshes one after the other, over and over: somebody who stands and talks.</summary>
public sealed class MomentLoop : SceneComponent
{
    public Mesh[] Moments = [];
    public float Duration = 2.4f;
    public float Time;

    protected override void EachFrame()
    {
        Time = (Time + Host.Time.Delta) % Duration;
        var moment = Moments[(int)(Time / Duration * Moments.Length) % Moments.Length];
        if (Get<MeshRenderer>() is { } shown && shown.Mesh != moment) shown.Mesh = moment;
    }
}

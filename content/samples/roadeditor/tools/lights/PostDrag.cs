using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>A light post that is being dragged. It either moves, or turns towards the pointer.</summary>
sealed class PostDrag(RoadSegmentCreator piece, LightObjectBindingData post, Vector3 fromPointer, bool turns)
{
    public void To(Vector3 ground)
    {
        if (turns)
            piece.TurnLight(post, ground);
        else
            piece.MoveLight(post, ground + fromPointer);
        SettingLimits.Apply(piece); // beyond the limits, a saved post couldn't be read again
        LightsPart.AddLightPosts(piece);
    }
}

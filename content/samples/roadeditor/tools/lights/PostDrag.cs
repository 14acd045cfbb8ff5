using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>A light post that is being dragged. It either moves, or turns towards the pointer.</summary>
sealed class PostDrag(RoadSegmentCreator piece, LightObjectBindingData post, Vector3 start, PointerPlace pointer, bool turns)
{
    readonly Vector3 fromPointer = start - pointer.At(start.Y);

    public void To(PointerPlace at)
    {
        var place = at.At(start.Y);
        if (turns)
            piece.TurnLight(post, place);
        else
            piece.MoveLight(post, place + fromPointer);
        SettingLimits.Apply(piece); // beyond the limits, a saved post couldn't be read again
        LightsPart.AddLightPosts(piece);
    }
}

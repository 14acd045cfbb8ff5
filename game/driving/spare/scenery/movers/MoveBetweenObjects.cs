using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Moves an object from target to target in an endless round.</summary>
public sealed class MoveBetweenObjects : SceneComponent
{
    const float SecondsEach = 3;

    public Transform objectToMove = null!;
    public Transform[] objectTargets = [];
    int index;

    /// <summary>Begins the round, also in the middle of another one.</summary>
    public void Move()
    {
        Host.Tweens.CancelAll(this);
        index = 0;
        if (objectTargets.Length > 0)
            MoveToNext();
    }

    void MoveToNext()
    {
        var from = objectToMove.Position;
        var to = objectTargets[index].Position;
        Host.Tweens.Start(this, SecondsEach, t => objectToMove.Position = Vector3.Lerp(from, to, t)).OnComplete(() =>
        {
            index = (index + 1) % objectTargets.Length;
            MoveToNext();
        });
    }
}

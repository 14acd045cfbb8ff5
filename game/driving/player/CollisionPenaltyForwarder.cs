namespace Streethaul.Driving;

/// <summary>Makes hits of another body, such as the trailer, count like those of the truck.</summary>
public sealed class CollisionPenaltyForwarder : SceneComponent
{
    /// <summary>Null for the handler that is enabled when the hit occurs.</summary>
    public CollisionPenaltyHandler? penaltyHandler;

    protected override void CollisionBegan(Contact contact)
    {
        var handler = penaltyHandler ?? CollisionPenaltyHandler.Instance;
        if (handler is { IsActiveAndEnabled: true })
            handler.HandleCollision(contact);
    }
}

namespace Streethaul.Driving;

/// <summary>Lets hits of another body, such as the trailer, count like those of the truck.</summary>
public sealed class CollisionPenaltyForwarder : SceneComponent
{
    /// <summary>None takes the one that is switched on.</summary>
    public CollisionPenaltyHandler? penaltyHandler;

    protected override void CollisionBegan(Contact contact)
    {
        var handler = penaltyHandler ?? CollisionPenaltyHandler.Instance;
        if (handler is { IsActiveAndEnabled: true })
            handler.HandleCollision(contact);
    }
}

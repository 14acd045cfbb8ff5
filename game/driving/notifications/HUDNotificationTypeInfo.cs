namespace Streethaul.Driving;

public enum eHUDNotificationType
{
    Icon,
    Text,
    SpriteAnimation,
}

/// <summary>How one kind of feature is labelled on the drive's display.</summary>
/// <param name="expiryTime">Seconds.</param>
/// <param name="fixedYViewport">Height above the middle of the labels' canvas, in that canvas's own units.</param>
/// <param name="minDotThreshold">Cosine of the widest angle between the view direction and a labelled feature.</param>
/// <param name="maxDotThreshold">
/// Cosine of the narrowest such angle. It is also a share of the picture's width: a label must be farther than this from one of the
/// picture's sides, so it is always near the other one.
/// </param>
public readonly record struct HUDNotificationTypeInfo(eHUDNotificationType notificationType, bool expires, float expiryTime,
    bool hasFixedViewport, float fixedYViewport, float minDotThreshold, float maxDotThreshold);

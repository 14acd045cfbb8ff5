namespace Streethaul.Driving;

public enum eHUDNotificationType
{
    Icon,
    Text,
    SpriteAnimation,
}

/// <summary>How one kind of feature is labelled on the drive's display.</summary>
/// <param name="expiryTime">Seconds.</param>
/// <param name="fixedYViewport">Height on the display's canvas, in its own units.</param>
/// <param name="minDotThreshold">Cosine of the widest angle to the view's middle.</param>
/// <param name="maxDotThreshold">Cosine of the narrowest one; also how far out in the picture a label has to be.</param>
public readonly record struct HUDNotificationTypeInfo(eHUDNotificationType notificationType, bool expires, float expiryTime,
    bool hasFixedViewport, float fixedYViewport, float minDotThreshold, float maxDotThreshold);

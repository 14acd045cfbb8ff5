using System.Numerics;

namespace Streethaul.Driving;

/// <summary>A slot for one label on the drive's display.</summary>
public sealed class HUDNotification
{
    /// <summary>Largest distance of a label to the left or right of the middle of the labels' canvas, in that canvas's own units.</summary>
    const float MaxOffset = 0.63f;

    public eHUDNotificationType type;
    public SceneObject? notificationSceneObject;
    public RectTransform? notificationRectTransform;
    public bool isActive, expires, hasFixedViewport;

    /// <summary>Seconds since the label appeared.</summary>
    public float activeTime;

    /// <summary>Seconds after which the label disappears, if it <see cref="expires"/>.</summary>
    public float expiryTime;
    public float fixedYViewport;

    public void Take(in HUDNotificationTypeInfo info, SceneObject? label)
    {
        type = info.notificationType;
        expires = info.expires;
        expiryTime = info.expiryTime;
        hasFixedViewport = info.hasFixedViewport;
        fixedYViewport = info.fixedYViewport;
        notificationSceneObject = label;
        notificationRectTransform = label?.Get<RectTransform>();
        isActive = true;
        activeTime = 0;
    }

    public void Free()
    {
        notificationSceneObject = null;
        notificationRectTransform = null;
        isActive = false;
        activeTime = 0;
    }

    /// <summary>Returns the label's position on its canvas.</summary>
    public Vector2 UpdateNotification(RectTransform canvas, Camera camera, Vector3 screenPosition)
    {
        var share = camera.ScreenToViewport(screenPosition);
        var local = canvas.Corner + canvas.Size * new Vector2(share.X, share.Y);
        return new Vector2(Math.Clamp(MathF.Round(local.X, 2), -MaxOffset, MaxOffset), hasFixedViewport ? fixedYViewport : local.Y);
    }
}

using System.Numerics;

namespace Streethaul.Shell;

/// <summary>
/// An arrow on the minimap that points to the next destination. It is hidden while the destination is near the map's middle.
/// </summary>
public sealed class MinimapLocator(RectTransform? uiMinimapCanvas, RectTransform? uiArrowPointer, Camera? minimapCamera)
{
    /// <summary>
    /// The arrow stands at most this share of the way from the map's middle to its border. As a position across the map, from 0 to 1, this
    /// is also the limit beyond which the arrow is shown.
    /// </summary>
    const float positionScaler = 0.7f;
    static readonly Vector2 minimapSize = new(256, 128);

    Vector3 targetPosition;

    public void Start(Vector3 target) => targetPosition = target;

    public void Update()
    {
        if (minimapCamera is null)
            return;
        var v = minimapCamera.WorldToViewport(targetPosition);
        var sign = v.Z < 0 ? -1 : 1;
        var direction = new Vector2(Helpers.Remap(v.X, 0, 1, -1, 1), Helpers.Remap(v.Y, 0, 1, -1, 1)) * sign;
        var angle = direction == Vector2.Zero ? 0 : Rotations.Degrees(MathF.Acos(Math.Clamp(Vector2.Normalize(direction).Y, -1, 1)));
        var arrowAngle = direction.X < 0 ? angle : -angle;
        Game.Instance.Player.playerCacheData.destinationPointerZangle = arrowAngle;
        if (uiArrowPointer is null)
            return;
        uiArrowPointer.Object.SetActive(IsFarFromMiddle(v.X) || IsFarFromMiddle(v.Y));
        uiArrowPointer.AnchoredPosition = direction * positionScaler * minimapSize;
        uiArrowPointer.Rotation = (uiMinimapCanvas?.Rotation ?? 0) + arrowAngle;
    }

    static bool IsFarFromMiddle(float share) => share is > positionScaler or < 1 - positionScaler;
}

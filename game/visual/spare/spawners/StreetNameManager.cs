/*
 * Turns, fades and announces street names through the round of checks that the base class makes
 * each frame. ProcessObject gets the names nearer than 200 to the cockpit camera, picks the
 * orientation that reads better, sets the alpha by distance and passes names nearer than 80 to
 * CheckAnnouncement. That method remembers the last announced name and its distance, and tells the
 * listeners, which are held by the running host and not by this component.
 */
using System.Numerics;

namespace Streethaul.Visual;

/// <summary>
/// Manages street names that are part of the scene: it turns and fades them, and announces the street along which the cockpit's camera
/// looks.
/// </summary>
public sealed class StreetNameManager : ProximityProcessorBehaviour<StreetNameManager.StreetName>
{
    const float fadeDistance = 100, announcementDistanceSquared = 80 * 80;

    public sealed class StreetName(Transform text, WorldText mesh, string name) : IProximityObject
    {
        static readonly Quaternion halfTurn = Rotations.Yaw(180);

        public readonly string streetName = name;
        public readonly Transform streetNameTransform = text;
        public readonly WorldText streetNameTextMesh = mesh;
        public readonly Vector3 streetNameHorizontalAlignment = text.Right;
        /// <summary>
        /// Both orientations are computed once from the rotation at registration, so repeated
        /// turning can't accumulate.
        /// </summary>
        public readonly Quaternion originalRotation = text.Rotation, reverseRotation = halfTurn * text.Rotation;

        public Vector3 GetCurrentPosition => streetNameTransform.Position;
        public bool IsInProximity { get; set; }
        /// <summary>
        /// Nothing to shift: the position is read from the transform at each check.
        /// </summary>
        public void OffsetPosition(Vector3 offset) { }
    }

    /// <summary>Cosine of the largest angle between the view direction and a street that is announced.</summary>
    public float dotThreshold = 0.85f;

    StreetName? announced;
    float announcedSqrMagnitude = float.MaxValue;

    public delegate void OnStreetNameChanged(string newRoadName);

    /// <summary>The listeners of one running game.</summary>
    sealed class Listeners
    {
        public OnStreetNameChanged? Changed;
    }

    public static event OnStreetNameChanged StreetNameChanged
    {
        // Needs a running host, as the listeners are stored in its services.
        add => Host.Current!.ServiceOrNew<Listeners>().Changed += value;
        remove => Host.Current!.ServiceOrNew<Listeners>().Changed -= value;
    }

    protected override int ProcessDistanceSquared => 200 * 200;
    protected override int ObjectsProcessedPerFrame => 10;

    /// <summary>The name stays invisible until its first check.</summary>
    public void AddStreetName(Transform? text, WorldText? mesh, string streetName)
    {
        if (text is null || mesh is null)
            return;
        _objects.Add(new StreetName(text, mesh, streetName));
        // A new name counts as not near, so the base class wouldn't report an exit for a distant
        // one, and the text would keep its own alpha.
        ProcessObjectExit(_objects[^1]);
    }

    protected override void ProcessObjectEnter(StreetName name) { }
    protected override void ProcessObjectExit(StreetName name) => SetAlpha(name, 0);

    protected override void ProcessObject(StreetName name, float sqrMagnitude)
    {
        var readsReversed = ReadingScore(name.reverseRotation) > ReadingScore(name.originalRotation);
        name.streetNameTransform.Rotation = readsReversed ? name.reverseRotation : name.originalRotation;
        // Linear fade: 0.75 at distance 25, zero at 100. Between 100 and 200 the value is negative
        // and SetAlpha clamps it to 0.
        SetAlpha(name, 1 - MathF.Sqrt(sqrMagnitude) / fadeDistance);
        if (sqrMagnitude < announcementDistanceSquared)
            CheckAnnouncement(name, sqrMagnitude);
    }

    /// <summary>Another street is announced only if it is nearer than the last one was.</summary>
    void CheckAnnouncement(StreetName name, float sqrMagnitude)
    {
        if (name == announced)
        {
            announcedSqrMagnitude = sqrMagnitude;
            return;
        }
        // The absolute value lets a street count in both driving directions. A threshold of 0.85
        // allows about 32 degrees.
        var along = MathF.Abs(Vector3.Dot(name.streetNameHorizontalAlignment, cameraTransform.Forward));
        if (sqrMagnitude >= announcedSqrMagnitude || along <= dotThreshold)
            return;
        announced = name;
        Host.Service<Listeners>()?.Changed?.Invoke(name.streetName);
    }

    float ReadingScore(Quaternion rotation)
    {
        // Favours text whose top points ahead or to the left. For a horizontal top the half turn
        // negates the score: a top pointing right scores -1, its reverse 1. On a tie the original
        // rotation stays.
        var up = Vector3.Transform(Vector3.UnitY, rotation);
        return Vector3.Dot(up, cameraTransform.Forward) - Vector3.Dot(up, cameraTransform.Right);
    }

    static void SetAlpha(StreetName name, float alpha) =>
        name.streetNameTextMesh.Color = name.streetNameTextMesh.Color.WithAlpha(Math.Clamp(alpha, 0, 1));
}

using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Shows the names of nearby streets at the edges of the view while the truck passes them.</summary>
public sealed class TruckHUDNotificationsController : PreparedPlayerBehavior
{
    const int SlotCount = 5, Free = -1, PoolMaximum = 10;

    /// <summary>The square of 30 metres.</summary>
    const float NearSquared = 900;

    public Transform truckTransform = null!;
    public Camera truckCamera = null!;

    /// <summary>The labels' canvas, a part of the drive's display. It is only 1.6 units wide. Without it no labels are shown.</summary>
    public RectTransform? hudCanvasRectTransform;
    public Template? hudTextObject;

    /// <summary>The street names in the tile on which the truck is.</summary>
    public List<RoadName> notifiableRoadNames = [];

    /// <summary>Seconds between two checks, despite its name.</summary>
    public float checkNotificationFrequency = 0.125f;

    public readonly Dictionary<FeatureType, HUDNotificationTypeInfo> HUDNotificationTypeInfos = new()
    {
        [FeatureType.Point] = new(eHUDNotificationType.Text, expires: false, expiryTime: 3, hasFixedViewport: true, fixedYViewport: 0.2f,
            minDotThreshold: 0.6427876f, maxDotThreshold: 0.9063078f), // 50 and 25 degrees
    };

    /// <summary>For each slot, the index of the street name that it shows; -1 if it is free.</summary>
    public readonly int[] currentNotifiedFeatureIndexes = new int[SlotCount];
    public readonly HUDNotification[] currentHUDNotifications = new HUDNotification[SlotCount];

    readonly Dictionary<eHUDNotificationType, MyObjectPool> notificationTypeToPoolLookup = [];
    string currentTileIdentifier = "";
    float sinceCheck;

    public TruckHUDNotificationsController() => playerBehavior = ePlayerBehaviors.HUDNotifications;

    protected override void Prepare()
    {
        notificationTypeToPoolLookup[eHUDNotificationType.Text] = new(
            hudTextObject,
            hudCanvasRectTransform?.Transform,
            SlotCount,
            PoolMaximum);
        Array.Fill(currentNotifiedFeatureIndexes, Free);
        for (var i = 0; i < SlotCount; i++)
            currentHUDNotifications[i] = new HUDNotification();
    }

    /// <summary>The display is kept after the drive, so the labels must be removed from it.</summary>
    protected override void Removed()
    {
        if (!initialized || !hudCanvasRectTransform!.Exists())
            return;
        ClearNotifications();
        foreach (var pool in notificationTypeToPoolLookup.Values)
            pool.Dispose();
    }

    protected override void EachFrame()
    {
        if (!initialized)
            return;
        sinceCheck += Host.Time.Delta;
        if (sinceCheck > checkNotificationFrequency)
        {
            sinceCheck = 0;
            FollowTile();
            CheckForNewNotifications();
        }
        Refresh(Host.Time.Delta);
    }

    void FollowTile()
    {
        var tile = Game.Instance.Player.playerCacheData.currentTileIdentifier;
        if (tile == currentTileIdentifier)
            return;
        currentTileIdentifier = tile;
        ClearNotifications();
        if (tile != "" && TileData.Instance.GetTileData(tile) is { } data)
            notifiableRoadNames = data.GetFeatures<RoadName>(RoadName.Slot) ?? [];
    }

    void CheckForNewNotifications()
    {
        var info = HUDNotificationTypeInfos[FeatureType.Point];
        var truck = truckTransform.Position;
        var eye = truckCamera.Transform.Position;
        var ahead = truckCamera.Transform.Forward;
        for (var i = 0; i < notifiableRoadNames.Count; i++)
        {
            var place = notifiableRoadNames[i].featureCenter;
            if (Vector3.DistanceSquared(truck, place) >= NearSquared)
                continue;
            var cosine = Vector3.Dot((place - eye).Normalized(), ahead);
            if (cosine <= info.minDotThreshold || cosine >= info.maxDotThreshold || currentNotifiedFeatureIndexes.Contains(i))
                continue;
            if (IsAtEdge(notifiableRoadNames[i], out _))
                Add(i);
        }
    }

    void Add(int index)
    {
        var place = Array.IndexOf(currentNotifiedFeatureIndexes, Free);
        if (place < 0)
            return;
        var name = notifiableRoadNames[index];
        var info = HUDNotificationTypeInfos[name.GetFeatureType];
        var label = notificationTypeToPoolLookup[info.notificationType].Get();
        if (label?.GetInChildren<Label>().FirstOrDefault() is { } text)
            text.Text = name.streetName;
        currentNotifiedFeatureIndexes[place] = index;
        currentHUDNotifications[place].Take(info, label);
    }

    void Refresh(float seconds)
    {
        for (var i = 0; i < SlotCount; i++)
        {
            var shown = currentHUDNotifications[i];
            if (!shown.isActive)
                continue;
            if (!Follow(shown, notifiableRoadNames[currentNotifiedFeatureIndexes[i]], seconds)
                || (shown.expires && shown.activeTime >= shown.expiryTime))
                Release(i);
        }
    }

    /// <summary>Labels are shown only at the edges of the view, because in its middle they would hide the road.</summary>
    bool IsAtEdge(RoadName name, out Vector3 view)
    {
        var edge = HUDNotificationTypeInfos[name.GetFeatureType].maxDotThreshold;
        view = truckCamera.WorldToViewport(name.featureCenter);
        return view.Z > 0 && (view.X > edge || view.X < 1 - edge);
    }

    bool Follow(HUDNotification shown, RoadName name, float seconds)
    {
        if (!IsAtEdge(name, out var view))
            return false;
        if (shown.notificationRectTransform is { } label)
            label.AnchoredPosition = shown.UpdateNotification(hudCanvasRectTransform!, truckCamera, truckCamera.ViewportToScreen(view));
        shown.activeTime += seconds;
        return true;
    }

    void ClearNotifications()
    {
        for (var i = 0; i < SlotCount; i++)
            if (currentHUDNotifications[i].isActive)
                Release(i);
    }

    void Release(int place)
    {
        var shown = currentHUDNotifications[place];
        if (shown.notificationSceneObject is { } label)
            notificationTypeToPoolLookup[shown.type].Release(label);
        shown.Free();
        currentNotifiedFeatureIndexes[place] = Free;
    }
}

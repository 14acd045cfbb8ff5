/*
 * Takes one tile from download to finished build, as a routine that the requester starts. Run
 * waits for a TileDelivery, then hands its translated features to a TileBuild, which calls
 * Announce once the tile is prepared. Every way out of Run takes the identifier off the
 * requester's pending tiles, and Deliver does so if the wait is cut short. Failures go through
 * Fail, which treats a translation error differently from a failed delivery.
 */
using System.Collections;

namespace Streethaul.Tiles;

/// <summary>Loads one tile for <see cref="TileDataRequester"/>, and raises the requester's events on the way.</summary>
sealed class TileRequest(
    TileDataRequester requester,
    int column,
    int row,
    eTileRoutine kind,
    Action<string>? onComplete,
    Action<string>? onFailed)
{
    readonly string identifier = TileData.GetIdentifier(column, row);

    public IEnumerator Run()
    {
        // The build reads features that live in the delivery's memory. Both are disposed in
        // reverse order of declaration, so the build ends before that memory is freed.
        using var delivery = new TileDelivery(column, row);
        yield return Deliver(delivery);
        if (delivery.Failure is not null)
        {
            Fail(delivery);
            yield break;
        }
        // The stored tiles were cleared during the download, so only the caller's onFailed is
        // told; the requester raises no failure event.
        if (!delivery.IsWanted)
        {
            requester.NoLongerPending(identifier);
            onFailed?.Invoke(identifier);
            yield break;
        }
        var routine = TileRoutineOperations.GetRoutineDataInstance(kind);
        var tile = TileBuild.CreateTile(column, row);
        using var build = new TileBuild(tile, routine, requester.tileConfiguration, new WorkerTasks(identifier));
        requester.NoLongerPending(identifier);
        yield return build.Run(delivery.Translation, onPrepared: () => Announce(build));
        // Asked again, because the tile can also be removed between Announce and the end of the
        // build.
        if (build.IsStored)
            requester.RaisePostProcessed(identifier, kind);
    }

    /// <summary>If the requester is switched off on the way, the tile can be requested again.</summary>
    IEnumerator Deliver(TileDelivery delivery)
    {
        // Stays false if the enumerator is disposed or throws during the wait. After a normal end,
        // Run or Fail clears the pending mark instead.
        var isOver = false;
        try
        {
            yield return delivery.Run(bytes => requester.RaiseFetched(bytes, column, row));
            isOver = true;
        }
        finally
        {
            if (!isOver)
                requester.NoLongerPending(identifier);
        }
    }

    /// <summary>A tile that was removed while it was built counts as failed.</summary>
    void Announce(TileBuild build)
    {
        if (!build.IsStored)
        {
            onFailed?.Invoke(identifier);
            return;
        }
        // The tile is marked ready before the event and the callback, so that their receivers
        // already find it ready.
        TileData.Instance.SetTileReady(identifier);
        requester.RaiseProcessed(identifier, kind);
        onComplete?.Invoke(identifier);
    }

    /// <summary>
    /// After a translation error the tile stops being pending before the event, its data isn't
    /// removed, and the caller gets onFailed and then onComplete. After any other failure the event
    /// comes first, while the tile is still pending; then its data is removed.
    /// </summary>
    void Fail(TileDelivery delivery)
    {
        Log.WarnOnce($"Map tile {identifier} could not be loaded: {delivery.Failure}");
        if (delivery.IsTranslationFailure)
            requester.NoLongerPending(identifier);
        requester.RaiseFailed(column, row);
        if (!delivery.IsTranslationFailure)
        {
            TileData.Instance.RemoveTileData(identifier);
            requester.NoLongerPending(identifier);
        }
        onFailed?.Invoke(identifier);
        if (delivery.IsTranslationFailure)
            onComplete?.Invoke(identifier);
    }
}

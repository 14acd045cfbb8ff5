using System.Collections;

namespace Streethaul.Tiles;

/// <summary>One tile's way from its id to a ready tile in the store, on mappings and steps of its own.</summary>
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
        using var delivery = new TileDelivery(column, row);
        yield return delivery.Run(bytes => requester.RaiseFetched(bytes, column, row));
        if (delivery.Failure is not null)
        {
            Fail(delivery);
            yield break;
        }
        if (!delivery.IsWanted)
        {
            requester.NoLongerPending(identifier);
            onFailed?.Invoke(identifier);
            yield break;
        }
        using var build = new TileBuild(column, row, TileRoutineOperations.GetRoutineDataInstance(kind), requester.tileConfiguration);
        requester.NoLongerPending(identifier);
        yield return build.Map(delivery);
        yield return build.Refine("pre", build.Routine.preProcessingStepsLookup);
        if (!build.IsStored)
        {
            onFailed?.Invoke(identifier);
            yield break;
        }
        TileData.Instance.SetTileReady(identifier);
        requester.RaiseProcessed(identifier, kind);
        onComplete?.Invoke(identifier);
        yield return build.Refine("post", build.Routine.postProcessingStepsLookup);
        build.MarkFurnished();
        if (build.IsStored)
            requester.RaisePostProcessed(identifier, kind);
    }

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

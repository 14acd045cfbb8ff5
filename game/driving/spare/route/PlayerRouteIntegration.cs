using System.Collections;
using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Moves the truck along the route to the pickup point by itself, to inspect a route without driving it.</summary>
public sealed class PlayerRouteIntegration : PreparedPlayerBehavior
{
    const float MaxSpeed = 25; // limit of integrationSpeed

    /// <summary>The truck moves at the square of this value, in metres per second.</summary>
    public float integrationSpeed = 5;
    public bool reached, running, debugMoveForward = true, debugOn;
    public int debugRoutePointIndex = 1;
    public CanvasGroup? debugGroup;
    public Toggle? isRunningToggle;
    public Button? startIntegrationButton, speedPlus, speedMinus, toggleDirection, weatherToggle, breakRoutine;
    public Transform playerTransform = null!;
    public Vector3[] route = [];
    Routine? integrationRoutine;

    public PlayerRouteIntegration() => playerBehavior = ePlayerBehaviors.RouteIntegration;

    protected override bool PreparesWhenOff => true;

    protected override void Prepare()
    {
        route = Game.Instance.simulationOperations.Simulation_TranslateCoordinatesToWorld(
            Game.Instance.Player.playerCacheData.route_spawnToPickup);
        OnClick(startIntegrationButton, IntegrateRouteMove);
        OnClick(speedPlus, SpeedPlus);
        OnClick(speedMinus, SpeedMinus);
        OnClick(breakRoutine, StopIntegrationTest);
        OnClick(toggleDirection, ToggleDirection);
        PlayerTileStream.onOriginShift += SetReached;
    }

    static void OnClick(Button? button, Action action)
    {
        if (button is not null)
            button.Clicked += action;
    }

    protected override void TurnedOff() => PlayerTileStream.onOriginShift -= SetReached;

    void SetReached(Vector3 masterOffset) => reached = true;

    protected override void EachFrame()
    {
        if (debugOn)
        {
            Log.Info("[RouteTileIntegration] Debug mode disabled.");
            debugOn = false;
            DebugMenu(false);
        }
        if (isRunningToggle is not null)
            isRunningToggle.IsOn = running;
    }

    public void DebugMenu(bool toggle)
    {
        foreach (var widget in (Selectable?[])
        [
            isRunningToggle, startIntegrationButton, speedPlus, speedMinus, toggleDirection, weatherToggle, breakRoutine
        ])
            widget?.Object.SetActive(toggle);
        if (debugGroup is not null)
            debugGroup.Interactable = debugGroup.BlocksPointer = toggle;
    }

    public void SpeedPlus() => integrationSpeed = Math.Clamp(integrationSpeed + 1, 0, MaxSpeed);
    public void SpeedMinus() => integrationSpeed = Math.Clamp(integrationSpeed - 1, 0, MaxSpeed);
    public void ToggleDirection() => debugMoveForward = !debugMoveForward;

    // ---- the run ----

    public void IntegrateRouteMove()
    {
        if (!isOn || route.Length < 2 || integrationRoutine is not null && running)
            return;
        LetPhysicsDrive(false);
        integrationRoutine = StartRoutine(IntegrateRouteMoveRoutine());
    }

    public void StopIntegrationTest()
    {
        reached = running = false;
        StopRoutine(integrationRoutine);
        LetPhysicsDrive(true);
    }

    void LetPhysicsDrive(bool drives)
    {
        if (playerTransform.Object.Get<Body>() is { } body)
            body.IsKinematic = !drives;
        foreach (var truck in playerTransform.Object.GetInChildren<PalloweCarController>())
            truck.Enabled = drives;
    }

    IEnumerator IntegrateRouteMoveRoutine()
    {
        if (running)
            yield break;
        reached = false;
        running = true;
        playerTransform.Position = Previous;
        while (!reached && debugRoutePointIndex < route.Length - 1)
        {
            yield return Travel(Previous, route[debugRoutePointIndex]);
            if (reached)
                break;
            playerTransform.Position = route[debugRoutePointIndex];
            debugRoutePointIndex = Math.Clamp(debugRoutePointIndex + (debugMoveForward ? 1 : -1), 0, route.Length - 1);
            if (debugRoutePointIndex == 0)
                yield return null; // the truck stands at the first point until it is sent forwards
        }
        // At the end of the route `running` stays true until StopIntegrationTest is called.
        if (reached)
            running = false;
        reached = true;
        LetPhysicsDrive(true);
    }

    /// <summary>The route point before the next one. The first point has none, which matters when moving backwards.</summary>
    Vector3 Previous => route[Math.Max(0, debugRoutePointIndex - 1)];

    IEnumerator Travel(Vector3 from, Vector3 to)
    {
        var startRotation = playerTransform.Rotation;
        var direction = (to - playerTransform.Position).Normalized();
        var targetRotation = direction == Vector3.Zero ? startRotation : Rotations.Look(direction);
        var timeToNext = integrationSpeed > 0 ? Vector3.Distance(from, to) / integrationSpeed : float.PositiveInfinity;
        for (var k = 0f; k < timeToNext && !reached;)
        {
            // The speed is a factor here a second time. So k divided by the speed is the time since the start, and the truck turns within a
            // second.
            k += Host.Time.Delta * integrationSpeed;
            var turned = integrationSpeed > 0 ? Math.Clamp(k / integrationSpeed, 0, 1) : 0;
            playerTransform.Place(
                Vector3.Lerp(from, to, Math.Clamp(k / timeToNext, 0, 1)),
                Quaternion.Slerp(startRotation, targetRotation, turned));
            yield return null;
        }
    }
}

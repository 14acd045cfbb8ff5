namespace Streethaul.Ui;

/// <summary>A host with this service shows on the title the way straight to the road, which leads past the garage's part of the tutorial.</summary>
public sealed class DeveloperMode;

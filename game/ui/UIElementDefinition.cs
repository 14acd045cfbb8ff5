/*
 * Carries one eUIType value that can be read and replaced freely.
 */
namespace Streethaul.Ui;

public sealed class UIElementDefinition
{
    public eUIType Type;
}

/*
 * Lets an entity carry FactionType flags; Player with City is 3.
 */
namespace Streethaul.Sim;

public struct FactionTypeComponent
{
    public FactionType Value;
}

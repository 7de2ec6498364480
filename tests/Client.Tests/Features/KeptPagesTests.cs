/*
 * Opens the pages of `UiPanelData` three times each, hiding them in between without destroying
 * them, and compares how many active objects they hold. Level, functions and guild are set up
 * first so that pages have something to show. Pages that don't fit the pattern are skipped, and
 * `pages` counts those really compared.
 */
namespace Vela.Client.Tests.Features;

/// <summary>Tables may keep any page loaded while it is hidden.</summary>
public class KeptPagesTests : InWorldTests
{
    /// <summary>Empty unless somebody opens them with what they are about; some say so in the log.</summary>
    static readonly string[] AboutSomething = [nameof(GuardChoosePanel), nameof(FunctionPreviewOpenPanel), nameof(InspirePrompt), nameof(InstanceZoneTeamPanel), nameof(PetShowPanel)];

    /// <summary>
    /// An inactive object counts 0 with all that is below it. An active one with one active and one
    /// inactive child gives 2.
    /// </summary>
    static int SeenIn(Transform part) => part.sceneObject.activeSelf ? 1 + Enumerable.Range(0, part.childCount).Sum(i => SeenIn(part.GetChild(i))) : 0;

    [Test]
    public void EachPageHoldsAsMuchWhenItIsOpenedAgain()
    {
        Do("level 60");
        foreach (var function in TemplateManager.GetTemplateData<ActivateFunctionData>()!.GetAll())
            Do($"function {function.FuncType}", 0);
        Do("guild The Late Shift", seconds: 10);
        var (others, pages) = (new List<string>(), 0);
        foreach (var row in TemplateManager.GetTemplateData<UiPanelData>()!.GetAll())
        {
            if (row.Layer is UILayer.Bottom or >= UILayer.Guide || AboutSomething.Contains(row.ID) || Classes.Find(row.ID, typeof(PanelLogic)) is null) // a part of another
                continue;
            var (usual, seen) = (row.HideNoDestroy, new List<int>());
            // The row is shared table data, so its value is put back before any page is skipped.
            row.HideNoDestroy = 1;
            for (var time = 0; time < 3; time++)
            {
                UIManager.CreatePanel(row.ID, true, false, []);
                _game.Run(.6);
                if (UIManager.GetPanelScript(row.ID) is not { isShowing: true } panel)
                    break;
                seen.Add(SeenIn(panel.transform));
                UIManager.HidePanel(row.ID);
                _game.Run(.2);
            }
            row.HideNoDestroy = usual;
            // A page that didn't show has fewer than three counts and is left out.
            if (seen is not [var first, var second, var third])
                continue;
            pages++;
            if (third != second || third < first) // at first, something may still be on its way
                others.Add($"{row.ID} {first} {second} {third}");
        }
        // Without the minimum, a run that compared nothing would pass.
        Assert.That((string.Join(", ", others), pages > 100), Is.EqualTo(("", true)));
    }
}

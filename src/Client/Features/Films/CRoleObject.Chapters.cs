namespace Vela.Client;

public partial class CRoleObject // the chapters of the story
{
    const string ChapterTimer = "ChapterBegins";

    /// <summary>A chapter that begins has its title, once nobody talks, no film is on and no ground is on its way. The first one has it in a film.</summary>
    void ShowChapter(int taskID)
    {
        if (GetTaskTpl<MainTaskTpl>(taskID) is not { ChapterID: > 1 and var chapter, ChapterRate: 0 })
            return;
        const int calmSeconds = 3, seenSeconds = 3; // the film that ends the last one may be about to begin; and whoever goes on at once leaves the title behind
        var calm = 0;
        TimerManager.AddTimerRepeat(ChapterTimer, 1, _ =>
        {
            var isCutShort = calm >= calmSeconds && !UIManager.HasPanel<ChapterOpenPanel>(); // by a talk that was over within the second
            calm = isCutShort || _distractions != 0 || SequenceControl.IsShowing || CheckPosManager.IsLoadingShown ? 0 : calm + 1;
            if (calm == calmSeconds)
                UIManager.CreatePanel<ChapterOpenPanel>(true, [chapter]);
            else if (calm == calmSeconds + seenSeconds)
                TimerManager.Destroy(ChapterTimer);
        });
    }
}

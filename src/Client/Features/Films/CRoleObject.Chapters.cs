namespace Vela.Client;

public partial class CRoleObject // the chapters of the story
{
    const string ChapterTimer = "ChapterBegins";

    /// <summary>A chapter that begins has its title, once nobody talks and no film is on. The first one has it in a film.</summary>
    void ShowChapter(int taskID)
    {
        if (GetTaskTpl<MainTaskTpl>(taskID) is not { ChapterID: > 1 and var chapter, ChapterRate: 0 })
            return;
        TimerManager.AddTimerRepeat(ChapterTimer, 1, _ =>
        {
            if (_distractions != 0 || SequenceControl.IsShowing)
                return;
            TimerManager.Destroy(ChapterTimer);
            UIManager.CreatePanel<ChapterOpenPanel>(true, [chapter]);
        });
    }
}

namespace Vela.Client;

public partial class CRoleObject // the chapters of the story
{
    /// <summary>A chapter that begins has its title. The first one has it in a film.</summary>
    static void ShowChapter(int taskID)
    {
        if (GetTaskTpl<MainTaskTpl>(taskID) is { ChapterID: > 1 and var chapter, ChapterRate: 0 })
            Notices.Show<ChapterOpenPanel>(NoticeKind.Story, [chapter]);
    }
}

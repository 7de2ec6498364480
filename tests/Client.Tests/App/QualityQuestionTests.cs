using Vela.Client;
using static Vela.Client.QualityQuestion.Reason;

namespace Vela.Client.Tests;

public class QualityQuestionTests
{
    [Test]
    public void ItStaysWhileThePicturesAreSlowAndEndsWithTheAnswer()
    {
        var question = new QualityQuestion();
        var told = new List<QualityQuestion.Reason>();
        void Do(Action step)
        {
            step();
            told.Add(question.Asked);
        }

        Do(() => question.Measure(isSlow: true));
        Do(() => question.Measure(isSlow: true)); // half a minute later, unanswered
        Do(question.FallDue); // the reason stays the first one
        Do(() => question.Measure(isSlow: false));
        Do(question.FallDue);
        Do(question.End); // switched off
        Do(() => question.Measure(isSlow: true));
        Do(() => question.Answer(isChanged: true));
        Do(() => question.Measure(isSlow: true)); // the change wasn't enough
        Do(() => question.Answer(isChanged: false));
        Do(() => question.Measure(isSlow: true));
        Do(question.FallDue);
        Assert.That(told, Is.EqualTo([Slow, Slow, Slow, None, Due, None, Slow, None, Slow, None, None, None]));
    }
}
